import { firstPress } from '../controls/first-press.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { handFocusOn } from './hand-focus-on.ts'
import type { LinkFlow } from './use-link-flow.ts'

/** How far a link has come, and while the browser is awaited, the way out. */
export function LinkProgress({ link }: { link: LinkFlow }) {
  const texts = uiTexts.common.sync
  return (
    <>
      <p role="status">{link.phase?.text ?? texts.link.opening.long}</p>
      {link.canCancel && (
        <button
          ref={handFocusOn}
          type="button"
          className="button"
          aria-disabled={link.isCancelled}
          onClick={firstPress(link.cancel)}
        >
          {texts.cancel}
        </button>
      )}
    </>
  )
}
