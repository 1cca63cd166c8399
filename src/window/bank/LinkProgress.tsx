import { uiTexts } from '../texts/ui-language.ts'
import { handFocusOn } from './hand-focus-on.ts'
import { onNewPress } from './on-new-press.ts'
import type { LinkFlow } from './use-link-flow.ts'

/** How far a link has come, and while the browser is awaited, the way out. */
export function LinkProgress({ link }: { link: LinkFlow }) {
  const texts = uiTexts.common.sync
  return (
    <div className="linkProgress">
      <p role="status">{link.phase?.text ?? texts.link.opening.long}</p>
      {link.canCancel && (
        <button
          ref={handFocusOn}
          type="button"
          className="button"
          disabled={link.isCancelled}
          onClick={onNewPress(link.cancel)}
        >
          {texts.cancel}
        </button>
      )}
    </div>
  )
}
