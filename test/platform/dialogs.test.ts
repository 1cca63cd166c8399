/*
 * Runs the dialog functions against a shell script that stands in for zenity, and checks both the
 * arguments it receives and the value made from its answer. fakeProgram puts that script first on
 * the PATH with a chosen exit code, output and error text, and returns a function that reads the
 * arguments of the latest run. So a case installs its program before it opens the dialog, and
 * installing the name again replaces the earlier behaviour.
 */
import { deepEqual, equal, match, ok, rejects } from 'node:assert/strict'
import os from 'node:os'
import path from 'node:path'
import { test } from 'node:test'
import type { MessageBox } from '../../src/platform/desktop.ts'
import { pickFile, pickSavePath, showMessage } from '../../src/platform/dialogs.ts'
import { fakeProgram } from './fake-program.ts'

const box: MessageBox = { kind: 'error', message: 'It broke.', detail: '', buttons: ['再読み込み', '終了'] }
const noScreen = { code: 1, errors: 'Gtk-WARNING **: cannot open display: \n' }

test('a message box gives the button pressed, and tells a dismissal from a box that never showed', async (t) => {
  const log = t.mock.method(console, 'error', () => {})
  // The last number is a running total, as the rows share one mock of console.error: the missing
  // display brings it to 1 and the unknown option to 2. Exit code 1 alone does not tell the second
  // button from a dismissal; the label in the output does.
  for (const [ended, pressed, logged] of [
    [{ code: 0 }, 0, 0],
    [{ code: 1, output: '終了\n' }, 1, 0],
    [{ code: 1 }, null, 0],
    [noScreen, null, 1],
    [{ code: 255, errors: 'no such option' }, null, 2],
  ] as const) {
    fakeProgram('zenity', ended)
    equal(await showMessage(box), pressed)
    equal(log.mock.callCount(), logged)
  }
  match(log.mock.calls[0].arguments[0], /It broke\./)
})

test('whatever an error says, the box shows it as text and stays on the screen', async () => {
  const given = fakeProgram('zenity', {})
  // NUL, escape and carriage return vanish while the newline and the tab stay. A run of 170
  // letters without a space is broken into 80, 80 and 10, but 170 Japanese characters pass
  // unbroken.
  for (const [detail, shown] of [
    ['--help & <b>\n"$HOME" C:\\new', '--help & <b>\n"$HOME" C:\\new'],
    ['a\0b\u001b[1m\r\n\tc', 'ab[1m\n\tc'],
    ['x'.repeat(170), `${'x'.repeat(80)}\n${'x'.repeat(80)}\nxxxxxxxxxx`],
    ['あ'.repeat(170), 'あ'.repeat(170)],
  ]) {
    await showMessage({ ...box, detail })
    ok(given().includes(`--text=It broke.\n\n${shown}`), detail)
  }
  for (const detail of ['x'.repeat(200_000), 'word '.repeat(40_000), 'line\n'.repeat(40_000)]) {
    await showMessage({ ...box, detail })
    const text = given().find((each) => each.startsWith('--text='))!
    ok(text.length < 1000 && text.split('\n').length <= 20 && text.endsWith('…'))
  }
})

test('a file dialog gives the path as it is, nothing when cancelled, and leaves it to the page when it cannot show', async (t) => {
  t.mock.method(console, 'error', () => {})
  const dialog = { title: '--help', filters: [] }
  // Just the last newline, which the program adds, is cut off. The second name ends in a newline
  // of its own and must keep it, so trimming the output would give the wrong path.
  for (const [output, chosen] of [
    ['/home/a/--help.csv\n', '/home/a/--help.csv'],
    ['/home/a/new\nline \n\n', '/home/a/new\nline \n'],
  ]) {
    fakeProgram('zenity', { output })
    equal(await pickFile(dialog), chosen)
  }
  // This ends with code 1 and a warning, as noScreen does, yet counts as cancelled: the text of
  // the error decides, not its mere presence.
  fakeProgram('zenity', { code: 1, errors: 'Gtk-WARNING **: a theme is missing\n' })
  equal(await pickFile(dialog), null)
  for (const ended of [noScreen, { code: 255 }]) {
    fakeProgram('zenity', ended)
    await rejects(pickSavePath(dialog), { name: 'NoFileDialog' })
  }
})

test('a file dialog is asked for the right files, and starts where it should', async () => {
  const given = fakeProgram('zenity', { code: 1 })
  const filters = [
    { name: 'Bank statements', extensions: ['csv', 'mt940'] },
    { name: 'All files', extensions: [] },
  ]
  await pickFile({ title: 'Import', filters, startAt: '/home/a/-b' })
  // Letters of an extension match in both cases and digits stay, so mt940 becomes *.[mM][tT]940.
  // An empty list of extensions becomes a lone star, and the absolute start folder gets a closing
  // slash.
  deepEqual(given(), [
    '--file-selection',
    '--title=Import',
    '--filename=/home/a/-b/',
    '--file-filter=Bank statements | *.[cC][sS][vV] *.[mM][tT]940',
    '--file-filter=All files | *',
  ])
  await pickSavePath({ title: 'Export', filters: [], startAt: 'orvel.csv' })
  // The first two arguments are skipped here. A bare file name as the start is placed in the home
  // folder.
  deepEqual(given().slice(2), [
    '--save',
    '--confirm-overwrite',
    `--filename=${path.join(os.homedir(), 'orvel.csv')}`,
  ])
})
