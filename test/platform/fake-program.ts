import fs from 'node:fs'
import path from 'node:path'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()
process.env.PATH = `${folder}${path.delimiter}${process.env.PATH}`

/** Puts a program of this name before the machine's own. It notes its arguments, which the result gives. */
export function fakeProgram(name: string, { code = 0, output = '', errors = '' }): () => string[] {
  const inside = (kind: string) => path.join(folder, `${name}.${kind}`)
  fs.writeFileSync(inside('output'), output)
  fs.writeFileSync(inside('errors'), errors)
  fs.rmSync(inside('arguments'), { force: true })
  const script = `#!/bin/sh
printf '%s\\0' "$@" > '${inside('arguments')}'
cat '${inside('output')}'
cat '${inside('errors')}' >&2
exit ${code}
`
  fs.writeFileSync(path.join(folder, name), script, { mode: 0o755 })
  return () => fs.readFileSync(inside('arguments'), 'utf8').split('\0').slice(0, -1)
}
