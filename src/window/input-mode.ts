const keysThatMove = ['Tab', 'ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight', 'Enter', ' ']

/** Marks the page while the person is using the pointer: focus rings show only for who moves by keyboard. */
export function trackInputMode(): void {
  const { classList } = document.body
  // Seen before any other handler, since a menu or a sheet may keep the event to itself.
  window.addEventListener('pointerdown', () => classList.add('usingMouse'), true)
  window.addEventListener(
    'keydown',
    ({ key }) => {
      if (keysThatMove.includes(key)) classList.remove('usingMouse')
    },
    true,
  )
}
