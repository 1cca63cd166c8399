// First, so that the styles of a single view can build on these.
import './look.css'
import './controls/controls.css'
import './frame.css'

import { createRoot } from 'react-dom/client'
import { AppRoot } from './AppRoot.tsx'
import { guardDoublePress } from './double-press.ts'
import { trackInputMode } from './input-mode.ts'
import { keepFocus } from './keep-focus.ts'
import { mainRpc } from './main-rpc.ts'
import { refuseDrops } from './refuse-drops.ts'
import { WindowErrorBoundary } from './WindowErrorBoundary.tsx'

trackInputMode()
guardDoublePress()
keepFocus()
refuseDrops()
createRoot(document.getElementById('root')!).render(
  <WindowErrorBoundary>
    <AppRoot />
  </WindowErrorBoundary>,
)
// A download that broke off for want of a connection goes on.
window.addEventListener('online', () => mainRpc.retryModelDownloads().catch(() => {}))
orvel.subscribe('main-process-message', (_event, text) => console.log(text))
