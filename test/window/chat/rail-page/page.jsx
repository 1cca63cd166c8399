/*
 * Shows the chat rail by itself for the browser tests. The screen context and the first rows are
 * set before rendering, so it starts open.
 */
import '../../../../src/window/look.css'
import '../../../../src/window/controls/controls.css'
import '../../../../src/window/frame.css'
import { createRoot } from 'react-dom/client'
import { ChatRail } from '../../../../src/window/chat/ChatRail.tsx'
import { askChat, changeRail } from '../../../../src/window/chat/rail.ts'
import { screenContext } from '../../../../src/window/chat/screen-context.ts'

screenContext.replace({
  tab: 'spending',
  month: '2026-10',
  hasRows: true,
  hasMonthRows: true,
  needsReview: 0,
})
changeRail({ hasRows: true })
// The tests call these by name, as strings evaluated in the page.
Object.assign(globalThis, { askChat, changeRail })
createRoot(document.getElementById('root')).render(<ChatRail onFeedback={() => {}} />)
