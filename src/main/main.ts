// The entry of the main process.
import { linuxDesktop } from '../platform/linux-desktop.ts'
import { startApp } from './start.ts'

await startApp(linuxDesktop())
