/** As the `ref` of what appears after an action: scrolls there when it lies outside the view. */
export function bringIntoView(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: 'nearest' })
}
