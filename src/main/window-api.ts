import { refusal, toldError } from '../bridge/told-error.ts'
import { newestLedgerBackup } from '../budget/ledger/backups.ts'
import type { PickedFile } from '../import/import-records.ts'
import type { ChatSession } from '../llm/host/chat-session.ts'
import type { Desktop } from '../platform/desktop.ts'
import { notSaved } from '../state/json-file.ts'
import {
  interfaceLanguage,
  isSupportedLanguage,
  type Language,
  setInterfaceLanguage,
} from '../state/language.ts'
import { type LlmState, llmState } from '../state/llm-state.ts'
import { deleteUnansweredLog, listUnansweredQuestions, type UnansweredList } from '../state/unanswered-log.ts'
import type { UpdateRecord } from '../state/update-record.ts'
import { restartToApply } from './auto-updater.ts'
import type { BankMethods, BankSync } from './bank-sync.ts'
import { createLedgerDoor } from './ledger-door.ts'
import { type ModelMethods, modelMethods, type WindowModels } from './model-methods.ts'
import { pickCsv, readDroppedFile, saveCsv } from './picked-files.ts'
import { setUpdateChecks, sharedUpdateCheck } from './update-checks.ts'
import { opensInSystem } from './window-guards.ts'

/** The methods that the window calls by name. */
export type WindowApi = BankMethods &
  ModelMethods &
  Omit<ChatSession, 'restoreChat'> & {
    /** Everything that the window shows of the application as a whole. Each change of it is pushed to the window. */
    getState(): LlmState
    /** Calls one of the ledger's methods by its name, and gives its payload. */
    budget(name: string, ...args: unknown[]): unknown
    /** Asks for a bank file and reads it, or gives null when the person cancelled. */
    pickCsv(): Promise<PickedFile | null>
    /** Reads a file that was dropped on the window; its bytes come as base64 text. */
    readDroppedFile(name: string, base64: string): Promise<PickedFile>
    /** Asks where to save `text`. Gives the path written, or null when the person cancelled. */
    saveCsv(suggestedName: string, text: string): Promise<string | null>
    /** Looks for an update now. Gives the record after the check, its failure included. */
    checkForUpdate(): Promise<UpdateRecord>
    /** Whether to look for updates from now on. */
    setUpdateChecks(on: boolean): UpdateRecord
    /** Quits, and starts the build that is on the disk. */
    restartToApply(): void
    /** The newest copy of the ledger; its time is written YYYYMMDDTHHMMSSmmmZ. */
    ledgerBackup(): { path: string; at: string } | null
    /** Shows the newest copy of the ledger in the system's file manager. */
    revealLedgerBackup(): Promise<void>
    /** Gives the language now in force, which the environment can fix. Raises when the choice could not be saved. */
    setLanguage(language: Language): Language
    /** The questions that the chat could not answer. */
    unansweredList(): UnansweredList
    /** Deletes those questions, and gives the list that is left. */
    clearUnanswered(): UnansweredList
    /** Hands an https or mailto address to the system. */
    openExternal(address: string): Promise<void>
  }

/** The methods as this application serves them. */
export function windowApi({
  desktop,
  dataFolder,
  modelsFolder,
  bankSync,
  chatSession,
  models,
}: {
  desktop: Pick<Desktop, 'pickFile' | 'pickSavePath' | 'showFile' | 'openAddress'>
  dataFolder: string
  modelsFolder: string
  bankSync: Pick<BankSync, 'methods' | 'pullAfterStartFresh'>
  chatSession: ChatSession
  models: WindowModels
}): WindowApi {
  const { restoreChat, ...chatMethods } = chatSession
  return {
    ...bankSync.methods,
    ...chatMethods,
    ...modelMethods(models, modelsFolder),
    getState: llmState.read,
    budget: createLedgerDoor({
      pullBanks: bankSync.pullAfterStartFresh,
      beginNewChat: chatSession.resetChatHistory,
    }),
    pickCsv: () => pickCsv(desktop),
    readDroppedFile,
    saveCsv: (suggestedName, text) => saveCsv(desktop, suggestedName, text),
    checkForUpdate: sharedUpdateCheck,
    setUpdateChecks,
    restartToApply,
    ledgerBackup() {
      const newest = newestLedgerBackup(dataFolder)
      return newest && { path: newest.path, at: newest.at }
    },
    async revealLedgerBackup() {
      const newest = newestLedgerBackup(dataFolder)
      if (newest) await desktop.showFile(newest.path)
    },
    setLanguage(language) {
      // No box could be shown any more in a language without texts.
      if (!isSupportedLanguage(language)) {
        throw new Error(`${JSON.stringify(language)} is not a language of this application.`)
      }
      const isSaved = setInterfaceLanguage(language)
      // Read again: the environment can have the last word.
      const uiLanguage = interfaceLanguage()
      llmState.change({ uiLanguage })
      if (!isSaved) throw toldError(notSaved)
      return uiLanguage
    },
    unansweredList: () => listUnansweredQuestions(),
    clearUnanswered() {
      deleteUnansweredLog()
      return listUnansweredQuestions()
    },
    async openExternal(address) {
      if (!opensInSystem(address)) {
        throw refusal(
          'Only https and mailto links open from here.',
          'ここから開けるのは、httpsとmailtoのリンクだけです。',
        )
      }
      await desktop.openAddress(address)
    },
  }
}
