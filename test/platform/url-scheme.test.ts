/*
 * Checks how a command is quoted and escaped in the `Exec` line of a desktop entry.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { desktopEntry } from '../../src/platform/url-scheme.ts'

test('the desktop entry starts the same command again, whatever its folder is called', () => {
  // A percent sign in a folder's name is doubled, so `100%u` becomes `100%%u` and only the last
  // `%u` is filled in.
  for (const [command, exec] of [
    [
      ['/opt/orvel/node', '/opt/orvel/main.ts', '--installed'],
      '/opt/orvel/node /opt/orvel/main.ts --installed',
    ],
    [['env', '-C', '/home/a b/100%u'], 'env -C "/home/a b/100%%u"'],
    [['/x/"$HOME`id`\\'], String.raw`"/x/\\"\\$HOME\\${'`'}id\\${'`'}\\\\"`],
    [['/x/a\nExec=other'], '"/x/a\\nExec=other"'],
  ] as const) {
    // A line break that was not escaped would yield a second `Exec=` line here.
    const line = desktopEntry([...command])
      .split('\n')
      .filter((each) => each.startsWith('Exec='))
    equal(line.join(), `Exec=${exec} %u`)
  }
})
