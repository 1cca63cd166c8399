/*
 * Offers to treat the waiting rows of a merchant like one that was just filed. They can be filed
 * directly, which calls onFile with null, or through a rule, which first opens a panel with a
 * preview and then calls onFile with the choice made there. The component writes nothing itself;
 * it only remembers whether the panel is open and what was chosen.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { takeFocus } from '../../controls/take-focus.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { RulePreview } from '../rules/RulePreview.tsx'
import { defaultRuleChoice, type RuleChoice } from '../rules/rule-choice.ts'
import type { ReviewSiblings } from './use-filing.ts'

type Props = {
  siblings: ReviewSiblings
  categories: readonly CategoryRecord[]
  /** Files them; with a choice, by a rule that also files what comes later. */
  onFile(choice: RuleChoice | null): void
  onDismiss(): void
}

/** Offers to file the other rows of a merchant like the one just filed. */
export function SiblingOffer({ siblings, categories, onFile, onDismiss }: Props) {
  // The id names the transaction the rule is made from, while ids are the waiting rows, of which
  // only the number is used here.
  const { id, merchant, ids, categoryId, category, triedRule } = siblings
  const texts = uiTexts.transactions
  // Starts open when a rule was tried before, so that attempt can be continued directly. The
  // argument counts on the first render alone: a triedRule that arrives later does not open the
  // panel.
  const [isRemembering, setRemembering] = useState(!!triedRule)
  // Lives outside the panel, so cancelling and opening it again brings back the same choice. A
  // rule tried earlier supplies the starting choice in place of the default.
  const [choice, setChoice] = useState(triedRule ?? defaultRuleChoice)
  return (
    <div className="notice siblings">
      <p role="status">{countText(texts.siblingsWaiting, ids.length, { merchant })}</p>
      <div className="links">
        <button type="button" className="link" onClick={() => onFile(null)}>
          {countText(texts.siblingsFile, ids.length, { category: categoryLabel(category) })}
        </button>
        {!isRemembering && (
          <button type="button" className="link" onClick={() => setRemembering(true)}>
            {fillTemplate(texts.siblingsRemember, { merchant })}
          </button>
        )}
        <button type="button" className="link" onClick={onDismiss}>
          {texts.dismiss}
        </button>
      </div>
      {isRemembering && (
        <div className="rememberPanel">
          <RulePreview
            request={{ fromTransaction: id, categoryId }}
            categories={categories}
            chip
            choice={choice}
            onChoice={setChoice}
          />
          <div className="actions">
            <button type="button" className="button" ref={takeFocus} onClick={() => setRemembering(false)}>
              {texts.cancel}
            </button>
            <button type="button" className="button primary" onClick={() => onFile(choice)}>
              {texts.saveRule}
            </button>
          </div>
        </div>
      )}
    </div>
  )
}
