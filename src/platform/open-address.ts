import { spawn } from 'node:child_process'
import { toldError } from '../bridge/told-error.ts'
import { isMissingProgram } from './run-program.ts'

/** Hands an address to the system's browser or mail program. Raises when the system refuses it. */
export async function openAddress(address: string): Promise<void> {
  // Written out as an address, the text can be neither an option nor the path of a file.
  await openWithSystem(new URL(address).href)
}

/**
 * Opens an address or a folder as the system does. Its opener may stay until the browser closes: without a
 * failure within two seconds, the system has taken it. No error names the address, which may hold a secret.
 */
export function openWithSystem(target: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const opener = spawn('xdg-open', [target], { detached: true, stdio: 'ignore' })
    const patience = setTimeout(resolve, 2000)
    opener.unref()
    opener.once('error', (error) => {
      clearTimeout(patience)
      const missing = {
        en: 'Opening this needs the program “xdg-open”, which is not installed on this machine. Install it and try again.',
        ja: 'これを開くには「xdg-open」というプログラムが必要ですが、この端末にはありません。インストールしてから、もう一度お試しください。',
      }
      reject(isMissingProgram(error) ? toldError(missing) : error)
    })
    opener.once('exit', (code) => {
      clearTimeout(patience)
      if (code === 0) resolve()
      else {
        const refused = {
          en: "This machine has no program that opens this. Choose one in the system's settings, under default applications.",
          ja: 'これを開くプログラムが、この端末に見つかりません。システムの設定の「デフォルトのアプリ」で選んでください。',
        }
        reject(toldError(refused))
      }
    })
  })
}
