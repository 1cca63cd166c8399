type Props<Name extends string> = {
  names: readonly Name[]
  labelOf(name: NoInfer<Name>): string
  chosen: NoInfer<Name>
  onChoose(name: NoInfer<Name>): void
  /** Each has a view of its own below. Else they are one of a few answers. */
  areViews?: boolean
  /** The id of what asks for the answer. */
  labelledBy?: string
}

/** A few names side by side, of which one is chosen. */
export function Tabs<Name extends string>(props: Props<Name>) {
  const { names, labelOf, chosen, onChoose, areViews, labelledBy } = props
  const buttons = names.map((name) => (
    <button
      key={name}
      type="button"
      {...(areViews
        ? { role: 'tab', 'aria-selected': name === chosen }
        : { 'aria-pressed': name === chosen })}
      onClick={() => onChoose(name)}
    >
      {labelOf(name)}
    </button>
  ))
  return areViews ? (
    <div className="tabs" role="tablist">
      {buttons}
    </div>
  ) : (
    <fieldset className="tabs" aria-labelledby={labelledBy}>
      {buttons}
    </fieldset>
  )
}
