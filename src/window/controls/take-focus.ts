/** As the `ref` of a field: the field takes the focus when it is first drawn, as in a sheet that opens. */
export function takeFocus(element: HTMLElement | null): void {
  element?.focus({ preventScroll: true })
}
