/*
 * Calls the functions that the page can reach in the main process, with a desktop and models that
 * only note what was asked of them. One api object and one data folder serve all the tests, so
 * files, language and the chosen path carry over unless a test puts them back. A test usually sets
 * the path that the dialogs answer, makes the call and then compares the result with the files on
 * disk and with the notes.
 */
import { deepEqual, equal, rejects, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { fileTooLarge, largestBankFile } from '../../src/bridge/file-size.ts'
import { createChatSession } from '../../src/llm/host/chat-session.ts'
import type { BankMethods } from '../../src/main/bank-sync.ts'
import { windowApi } from '../../src/main/window-api.ts'
import { setDataFolder } from '../../src/state/data-folder.ts'
import { interfaceLanguage, setInterfaceLanguage } from '../../src/state/language.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { appendUnanswered } from '../../src/state/unanswered-log.ts'
import { openFreshLedger } from '../budget/fresh-ledger.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const dataFolder = temporaryFolder()
setDataFolder(dataFolder)
setInterfaceLanguage('en')
const modelsFolder = path.join(dataFolder, 'models')
/** What was asked of the desktop and of the models. */
const asked: unknown[] = []
/**
 * The answer of both dialogs; null means that the person cancelled.
 */
let chosen: string | null = null
const api = windowApi({
  dataFolder,
  bankSync: { methods: {} as BankMethods, pullAfterStartFresh: async () => {} },
  chatSession: createChatSession(() => Promise.reject(new Error('Nobody asks.'))),
  modelsFolder,
  models: {
    startAnyway: async () => {},
    retry() {},
    stopDownload() {},
    redownloadEmbedding: async () => void asked.push('the notes model'),
  },
  desktop: {
    pickFile: answerDialog,
    pickSavePath: answerDialog,
    showFile: async (file) => void asked.push(file),
    openAddress: async (address) => void asked.push(address),
  },
})

async function answerDialog(dialog: unknown): Promise<string | null> {
  asked.push(dialog)
  return chosen
}

test('a bank file is read where it is picked or dropped, and the next one is looked for beside it', async () => {
  equal(await api.pickCsv(), null)
  const folder = temporaryFolder()
  chosen = path.join(folder, 'statement.csv')
  fs.writeFileSync(chosen, 'Date,Description,Amount\n2026-03-01,Café,-4.50\n')
  const picked = await api.pickCsv()
  // A dropped file arrives as base64 and a picked one is read from disk. The é takes two bytes in
  // UTF-8, so a wrong decoding on either way would make the two differ.
  deepEqual(picked, await api.readDroppedFile('statement.csv', fs.readFileSync(chosen, 'base64')))
  equal(picked?.text, fs.readFileSync(chosen, 'utf8'))

  asked.length = 0
  // Truncating to a greater length stretches the file, which is then one byte over the limit
  // without that much being written. The refusal comes back as a value, not as an error.
  fs.truncateSync(chosen, largestBankFile + 1)
  deepEqual(await api.pickCsv(), {
    name: 'statement.csv',
    text: '',
    refused: 'declined',
    message: fileTooLarge,
  })
  // The last dialog was told to start in the folder of the file picked before it.
  equal((asked.pop() as { startAt: string }).startAt, folder)
  fs.rmSync(chosen)
  await rejects(api.pickCsv(), {
    message: /^statement\.csv could not be read\. That place is not there any more\./,
  })
  // Reading a device or a pipe may never end.
  chosen = '/dev/zero'
  await rejects(api.pickCsv(), {
    message: 'zero could not be read. It is no ordinary file. Choose another one.',
  })
  // Put back because later tests share this variable.
  chosen = null
})

test('an export is written whole, or the file that was there stays as it was', async () => {
  asked.length = 0
  equal(await api.saveCsv('export.csv', 'a'), null)
  // The splice empties the notes while handing them over.
  deepEqual(asked.splice(0), [
    { title: 'Export transactions', filters: [{ name: 'CSV', extensions: ['csv'] }], startAt: 'export.csv' },
  ])
  const file = path.join(dataFolder, 'export.csv')
  const link = path.join(dataFolder, 'link.csv')
  fs.symlinkSync(file, link)
  // The loop assigns to the shared variable itself, so the dialog answers the file first and then
  // the link to it.
  for (chosen of [file, link]) {
    // The path is part of the text, so the two exports differ. With equal texts, the second check
    // would pass even if nothing had been written.
    const text = `date,name\n2026-03-01,“Café”,${chosen}\n`
    equal(await api.saveCsv('export.csv', text), chosen)
    equal(fs.readFileSync(file, 'utf8'), text)
  }
  // The export went through the link to its target. Renaming a finished file over the link would
  // have replaced it.
  equal(fs.lstatSync(link).isSymbolicLink(), true)

  // A device is no folder, so nothing can be created below it.
  chosen = '/dev/full/export.csv'
  await rejects(api.saveCsv('export.csv', 'b'), {
    message: /^\/dev\/full\/export\.csv could not be written\. That place is not there any more\./,
  })
})

test('only web and mail addresses leave the application', async () => {
  asked.length = 0
  await api.openExternal('mailto:someone@example.org')
  // The last address differs from an allowed one only by its leading space, which is not trimmed
  // away before the check.
  for (const address of ['http://example.org/', 'file:///etc/passwd', ' https://example.org/']) {
    await rejects(api.openExternal(address), { message: 'Only https and mailto links open from here.' })
  }
  deepEqual(asked, ['mailto:someone@example.org'])
})

test('the language is kept, and the environment has the last word', async () => {
  equal(api.setLanguage('ja'), 'ja')
  chosen = null
  // The title of the dialog shows the language in use at the time of the call. Nothing is written,
  // as the dialog is cancelled.
  await api.saveCsv('export.csv', 'a')
  equal((asked.pop() as { title: string }).title, '明細を書き出す')
  process.env.ORVEL_UI_LANG = 'en'
  // The environment decides the answer, yet the choice of 'ja' is remembered and holds again once
  // the variable is gone.
  equal(api.setLanguage('ja'), 'en')
  equal(interfaceLanguage(), 'en')
  equal(llmState.read().uiLanguage, 'en')
  delete process.env.ORVEL_UI_LANG
  throws(() => api.setLanguage('xx' as 'en'), /"xx" is not a language/)
  equal(interfaceLanguage(), 'ja')
  // Naming the folder anew must not lose the choice, which was saved there.
  setDataFolder(dataFolder)
  equal(interfaceLanguage(), 'ja')

  setDataFolder(path.join(dataFolder, 'nowhere'))
  // The call throws because saving failed, but the language has changed by then, both here and in
  // the shared state.
  throws(() => api.setLanguage('ja'), /^Error: This holds only until you quit/)
  deepEqual([interfaceLanguage(), llmState.read().uiLanguage], ['ja', 'ja'])
  setDataFolder(dataFolder)
})

test('the newest copy of the ledger is shown, when there is one', async () => {
  asked.length = 0
  equal(api.ledgerBackup(), null)
  await api.revealLedgerBackup()
  deepEqual(asked, [])
  const copies = path.join(dataFolder, 'backups')
  fs.mkdirSync(copies)
  // The months are written out of order, so the newest copy is neither the first nor the last one
  // made. It is found by the time in its name.
  for (const month of ['01', '03', '02']) {
    fs.writeFileSync(path.join(copies, `orvel-local.1.0.0.2026${month}01T000000000Z.sqlite`), '')
  }
  const newest = path.join(copies, 'orvel-local.1.0.0.20260301T000000000Z.sqlite')
  deepEqual(api.ledgerBackup(), { path: newest, at: '20260301T000000000Z' })
  await api.revealLedgerBackup()
  deepEqual(asked, [newest])
})

test('the ledger answers by the names of its methods, and the unanswered questions can be deleted', () => {
  openFreshLedger()
  equal((api.budget('accounts') as unknown[]).length, 0)
  // Every object inherits this name, so a lookup that took inherited members would find something
  // to call.
  throws(() => api.budget('constructor'))

  appendUnanswered('What is this?', 'model')
  equal(api.unansweredList().total, 1)
  deepEqual(api.clearUnanswered(), { items: [], total: 0 })
})

test('where no model can be written, the notes model is left as it is', async () => {
  asked.length = 0
  // An empty file under the folder's name keeps the folder from being made. The fault must be
  // found before the present model is touched.
  fs.writeFileSync(modelsFolder, '')
  equal((await api.redownloadNotesModel()).fault, 'unwritable')
  deepEqual(asked, [])
  fs.rmSync(modelsFolder)
  // The model that stands for ours here neither came nor failed.
  deepEqual(await api.redownloadNotesModel(), { status: 'loading', fault: null })
  deepEqual(asked, ['the notes model'])
})

test('the old checking model is offered for removal until that is answered, and can be removed later', (t) => {
  const file = path.join(modelsFolder, 'hf_unsloth_Qwen3-4B-Instruct-2507-Q4_K_M.gguf')
  // With no such file there is nothing to offer, and removal counts as done.
  deepEqual([api.oldChecker(), api.oldCheckerNote(), api.removeOldChecker()], [null, null, true])
  fs.writeFileSync(file, 'old')
  const log = t.mock.method(console, 'error', () => {})
  const removal = t.mock.method(fs, 'rmSync', () => {
    throw new Error('The folder is read-only.')
  })
  // Answering true asks for the removal. As that fails, the answer is not kept and the offer
  // stands, with the 3 bytes of 'old' as its size.
  deepEqual([api.answerOldCheckerNote(true), api.removeOldChecker()], [false, false])
  equal(api.oldCheckerNote()?.bytes, 3)
  removal.mock.restore()
  log.mock.restore()
  // Answering false keeps the file and ends the offer. The file is still reported by oldChecker,
  // so it can be removed later.
  equal(api.answerOldCheckerNote(false), true)
  deepEqual([api.oldCheckerNote(), api.oldChecker()?.bytes], [null, 3])
  equal(api.removeOldChecker(), true)
  equal(fs.existsSync(file), false)
})
