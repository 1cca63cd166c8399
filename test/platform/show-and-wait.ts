// An application of its own, for the test that kills it: shows a window on the profile folder it is given.
import { openTestWindow, showPage } from './open-test-window.ts'

const window = openTestWindow({ profileFolder: process.argv[2] })
await showPage(window)
await (await window.page).evaluate('localStorage.kept = "yes"')
console.log('shown')
