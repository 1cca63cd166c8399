/*
 * Looks for a Chromium and, where there is none, tries to install one through the system's package
 * manager without asking for a password. Whether that worked is judged by looking for the browser
 * again, and failing that a sentence tells the person what to do.
 */
import { spawnSync } from 'node:child_process'
import { findChromium } from '../src/platform/find-chromium.ts'

const managers = [
  {
    name: 'apt-get',
    refresh: ['update'],
    install: ['install', '-y'],
    packages: ['chromium', 'chromium-browser'],
  },
  { name: 'dnf', install: ['install', '-y'], packages: ['chromium'] },
  { name: 'zypper', install: ['--non-interactive', 'install'], packages: ['chromium'] },
  { name: 'pacman', install: ['-S', '--noconfirm'], packages: ['chromium'] },
  { name: 'apk', install: ['add'], packages: ['chromium'] },
]

/**
 * Makes sure that a browser for the window is there: from the system's packages when this person may install them.
 * Gives the sentence that says what to do when there is none.
 */
export function missingBrowser(): string | null {
  if (findChromium()) return null
  const manager = managers.find(({ name }) => works([name, '--version']))
  // Root needs no prefix, and its empty list still counts as true below; null means no rights, so
  // nothing is installed. With -n, sudo fails instead of waiting for a password.
  const rights = process.getuid?.() === 0 ? [] : works(['sudo', '-n', 'true']) ? ['sudo', '-n'] : null
  if (manager && rights) {
    console.log('Getting Chromium, which shows the window, from the packages of this system.')
    if (manager.refresh) run([...rights, manager.name, ...manager.refresh])
    for (const name of manager.packages) {
      if (run([...rights, manager.name, ...manager.install, name]) && findChromium()) return null
    }
  }
  const how = manager
    ? `, for example with: sudo ${manager.name} ${manager.install[0]} ${manager.packages[0]}`
    : '.'
  return `Orvel Local shows its window in Chromium, Chrome or Edge, and none was found. Please install one${how}`
}

function works([command, ...args]: string[]) {
  // A program that is not there gives a null status, not an exception, so it counts as failing.
  return spawnSync(command, args, { stdio: 'ignore' }).status === 0
}

function run([command, ...args]: string[]) {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  return spawnSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'], env }).status === 0
}
