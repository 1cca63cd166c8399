/**
 * Gives the test page a click that does not bubble, a click and a submit whose default is
 * cancelled, and an echo of what arrives over the bridge.
 */
const on = (selector, event, listener) => document.querySelector(selector).addEventListener(event, listener)
on('#held-back', 'click', (event) => event.stopPropagation())
on('#taken', 'click', (event) => event.preventDefault())
on('form', 'submit', (event) => {
  event.preventDefault()
  event.target.remove()
})
window.orvel.subscribe('echo', (_event, ...texts) => window.orvel.send('echo', ...texts))
