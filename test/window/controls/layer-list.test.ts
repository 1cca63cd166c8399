/*
 * Sends hand-made key events to the list of open layers, which lives in the imported module, and
 * notes which layer hears them.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { addLayer, closeLastLayer, nextPlace } from '../../../src/window/controls/layer-list.ts'

/**
 * Tells whether the key was taken, which shows in its prevented default.
 */
const press = (changes = {}) => {
  const event = {
    key: 'Escape',
    repeat: false,
    isComposing: false,
    defaultPrevented: false,
    preventDefault() {
      event.defaultPrevented = true
    },
    ...changes,
  }
  closeLastLayer(event)
  return event.defaultPrevented
}

test('only the layer opened last hears Escape', () => {
  const heard: string[] = []
  equal(press(), false)

  // Places are handed out in the order of opening, and they decide which layer is last, not the
  // order of adding.
  const [sheet, menu] = [nextPlace(), nextPlace()]
  // Drawn in one go, the menu comes onto the list first.
  const closeMenu = addLayer(menu, () => heard.push('menu'))
  const closeSheet = addLayer(sheet, () => heard.push('sheet'))
  equal(press(), true)
  deepEqual(heard.splice(0), ['menu'])

  press({ isComposing: true })
  press({ defaultPrevented: true })
  press({ key: 'Enter' })
  // A held Escape is taken but closes nothing more.
  equal(press({ repeat: true }), true)
  deepEqual(heard, [])

  closeMenu()
  press()
  deepEqual(heard, ['sheet'])
  closeSheet()
  equal(press(), false)
})
