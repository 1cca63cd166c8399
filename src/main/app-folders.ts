import path from 'node:path'
import type { Desktop } from '../platform/desktop.ts'

type AppFolders = {
  /** The ledger with its backups, and the small files beside it. */
  dataFolder: string
  modelsFolder: string
  /** The built page. */
  pageFolder: string
}

/** Where everything lies, for as long as the application runs. A run from the sources keeps to its working folder. */
export function appFolders({ isPackaged, userDataFolder }: Desktop): AppFolders {
  return {
    dataFolder: isPackaged ? userDataFolder : path.resolve('.local-data'),
    modelsFolder: isPackaged ? path.join(userDataFolder, 'models') : path.resolve('models'),
    pageFolder: path.join(import.meta.dirname, '../../dist'),
  }
}
