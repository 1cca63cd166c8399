/*
 * Ranks help entries against the typed text and lets the person choose one by keyboard or mouse.
 * The results are not kept in state: each render works them out from the index and the text, and
 * the state holds only the text, whether the list is open and the selected place. Enter and a
 * click both end in `pick`, which hands the entry and the words to the owner. The focus stays in
 * the input meanwhile, and aria-activedescendant names the selected option.
 */
import { Search } from 'lucide-react'
import { type KeyboardEvent, type RefObject, useId, useState } from 'react'
import { bringIntoView } from '../controls/bring-into-view.ts'
import { fillTemplate, pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { type HelpIndex, type HelpResult, searchHelp } from './search.ts'

/** Searches all pages while the person types, and lists the best places under the box. */
export function HelpSearchBox(props: {
  /** Missing while the pages are read. */
  index: HelpIndex | null
  input: RefObject<HTMLInputElement | null>
  onPick(result: HelpResult, words: string): void
}) {
  const { index, input, onPick } = props
  const texts = uiTexts.help
  const id = useId()
  const [typed, setTyped] = useState('')
  const [isOpen, setOpen] = useState(false)
  const [selected, setSelected] = useState(0)
  const words = typed.trim()
  // The untrimmed text goes to the search, because a blank at the end matters there: "priv" also
  // finds longer words that begin so, "priv " only the whole word.
  const results = index && words ? searchHelp(index, typed) : []
  const isShown = isOpen && index !== null && words !== ''

  const type = (text: string) => {
    setTyped(text)
    // Other text gives another list, so the old place could lie beyond its end.
    setSelected(0)
    setOpen(true)
  }
  const pick = (result: HelpResult) => {
    setOpen(false)
    input.current?.blur()
    onPick(result, words)
  }
  const move = (step: number) => {
    setOpen(true)
    // Adding the length keeps the sum from going below zero: with 3 results, up from 0 gives (0 -
    // 1 + 3) % 3 = 2, the last one.
    setSelected((selected + step + results.length) % results.length)
  }
  const keys: Record<string, () => void> = {
    Escape() {
      // The first press empties the box, the next one leaves it. `type` also opens the list, so
      // closing has to come after it.
      if (typed) type('')
      else input.current?.blur()
      setOpen(false)
    },
  }
  // Without results these keys keep their usual effect in the input, and `move` never divides by
  // zero.
  if (results.length > 0) {
    keys.ArrowDown = () => move(1)
    keys.ArrowUp = () => move(-1)
    keys.Enter = () => pick(results[selected])
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // Japanese being composed needs these keys itself.
    if (!Object.hasOwn(keys, event.key) || event.nativeEvent.isComposing) return
    event.preventDefault()
    event.stopPropagation()
    keys[event.key]()
  }

  const none = fillTemplate(texts.noResults, { q: words })
  return (
    <search
      className="helpSearch"
      onBlur={({ currentTarget, relatedTarget }) => {
        // When the focus goes to nothing, `relatedTarget` is null and `contains` gives false, so
        // the list closes then too.
        if (!currentTarget.contains(relatedTarget)) setOpen(false)
      }}
    >
      <label className="field" title={texts.searchTitle}>
        <Search className="icon" />
        <input
          ref={input}
          type="search"
          role="combobox"
          aria-label={texts.search}
          aria-autocomplete="list"
          aria-expanded={isShown}
          aria-controls={id}
          aria-activedescendant={isShown && results.length > 0 ? `${id}-${selected}` : undefined}
          placeholder={texts.search}
          spellCheck={false}
          autoComplete="off"
          value={typed}
          onChange={({ target }) => type(target.value)}
          onFocus={() => setOpen(true)}
          onKeyDown={onKeyDown}
        />
        <kbd aria-hidden>/</kbd>
      </label>
      <p className="spoken" role="status">
        {isShown && (results.length > 0 ? pluralize(texts.results, results.length) : none)}
      </p>
      {isShown && (
        // biome-ignore lint/a11y/noStaticElementInteractions: a press must not take the focus from the box.
        <div className="helpResults" onMouseDown={(event) => event.preventDefault()}>
          <div id={id} role="listbox" aria-label={texts.search} lang="en">
            {results.map((result, at) => (
              <Result
                key={`${result.entry.href}#${result.entry.anchor}`}
                id={`${id}-${at}`}
                result={result}
                isSelected={at === selected}
                onPoint={() => setSelected(at)}
                onPick={() => pick(result)}
              />
            ))}
          </div>
          {results.length === 0 && <p>{none}</p>}
          <small>{texts.searchNote}</small>
        </div>
      )}
    </search>
  )
}

function Result(props: {
  id: string
  result: HelpResult
  isSelected: boolean
  onPoint(): void
  onPick(): void
}) {
  // The entry for the beginning of a page has the page's label as its section, and the name is
  // then shown once.
  const { page, section } = props.result.entry
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the search box hears the keys.
    <div
      ref={props.isSelected ? bringIntoView : undefined}
      id={props.id}
      role="option"
      tabIndex={-1}
      aria-selected={props.isSelected}
      onMouseMove={props.onPoint}
      onClick={props.onPick}
    >
      <b>{section === page ? page : `${page} › ${section}`}</b>
      <p>
        {props.result.snippet.map(({ text, isMarked }, at) =>
          isMarked ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text keep their order.
            <mark key={at} className="hvMark">
              {text}
            </mark>
          ) : (
            text
          ),
        )}
      </p>
    </div>
  )
}
