/*
 * Lays out Settings as a modal with a rail of buttons and one pane, switched by a single piece of
 * state. Ledger currency, update record and callbacks come from the caller and are handed on to
 * the panes that use them. Only the chosen pane is mounted, so its local state is lost on leaving
 * it, and UnansweredPane, for one, reads its list again on each visit.
 */
import { Shield } from 'lucide-react'
import { useState } from 'react'
import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import type { UpdateRecord } from '../../state/update-record.ts'
import { Modal } from '../controls/Modal.tsx'
import { SheetHead } from '../controls/SheetHead.tsx'
import { uiTexts } from '../texts/ui-language.ts'
import { AboutPane } from './AboutPane.tsx'
import { GeneralPane } from './GeneralPane.tsx'
import './settings.css'
import { UnansweredPane } from './UnansweredPane.tsx'
import { UnderstandingPane } from './UnderstandingPane.tsx'

/** In the order of the rail. */
const settingsSections = ['general', 'understanding', 'unanswered', 'updates'] as const

/**
 * Derived from the list above, so a new name there appears in the rail at once. The compiler then
 * demands a title for it, but not a pane: without a line of its own in the section below, it would
 * open empty.
 */
export type SettingsSection = (typeof settingsSections)[number]

/** Settings, over the page: the sections on the left, the chosen one on the right. */
export function SettingsWindow(props: {
  /**
   * Read at mount only; a later change of this prop does not move an open window to another
   * section.
   */
  initial: SettingsSection
  currency: CurrencyStyle
  /**
   * May be missing; AboutPane then shows an ellipsis for the version.
   */
  update?: UpdateRecord
  onFeedback(): void
  onHelp(): void
  onClose(): void
}) {
  const texts = uiTexts.settings
  const [section, setSection] = useState(props.initial)
  // One title serves the rail button, the heading and the section's label, so the three cannot
  // differ.
  const titles: Record<SettingsSection, string> = {
    general: texts.nav.general,
    understanding: texts.followUps.label,
    unanswered: texts.unanswered.label,
    updates: texts.nav.about,
  }

  return (
    <Modal title={texts.title} className="settings" onClose={props.onClose}>
      <nav>
        <h2>{texts.title}</h2>
        {settingsSections.map((name) => (
          <button
            key={name}
            type="button"
            className="place"
            aria-current={name === section ? 'page' : undefined}
            onClick={() => setSection(name)}
          >
            {titles[name]}
          </button>
        ))}
        <small>
          <Shield className="icon" />
          {texts.privacy}
        </small>
      </nav>
      <section aria-label={titles[section]}>
        <SheetHead title={titles[section]} onClose={props.onClose} />
        {section === 'general' && <GeneralPane currency={props.currency} />}
        {section === 'understanding' && <UnderstandingPane />}
        {section === 'unanswered' && <UnansweredPane onFeedback={props.onFeedback} />}
        {section === 'updates' && (
          <AboutPane update={props.update} onFeedback={props.onFeedback} onHelp={props.onHelp} />
        )}
      </section>
    </Modal>
  )
}
