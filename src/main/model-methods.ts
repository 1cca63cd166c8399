import { toldError } from '../bridge/told-error.ts'
import type { ModelHost } from '../llm/host/model-host.ts'
import { type NotesModelState, notesModelState, redownloadNotesModel } from '../llm/host/notes-model.ts'
import {
  deleteOldCheckerFile,
  findOldCheckerFile,
  pendingOldCheckerNote,
  recordOldCheckerAnswer,
} from '../llm/host/old-checker.ts'
import { followReaderSwitch } from '../llm/host/reader-host.ts'
import { notSaved } from '../state/json-file.ts'
import { llmState, type ReaderStatus } from '../state/llm-state.ts'
import { setReaderEnabled } from '../state/reader-switch.ts'

/** What the window can do about the models. How they are doing arrives with the pushed state. */
export type ModelMethods = {
  /** Fetches the models and brings them up, also where that was stopped. */
  loadDefaultModel(): Promise<void>
  /** For a window that is online again: tries anew what failed. */
  retryModelDownloads(): void
  /** Ends the download. From now on nothing is fetched by itself. */
  stopModelDownload(): void
  notesModelStatus(): NotesModelState
  /** Gives how the notes model is after the attempt. */
  redownloadNotesModel(): Promise<NotesModelState>
  /** Whether a model reads messages beside the rules from now on. */
  setRewriter(on: boolean): ReaderStatus
  /** The checking model that an earlier version left, while its file is there. */
  oldChecker(): { bytes: number } | null
  /** The same, until the person has answered the note about it. */
  oldCheckerNote(): { bytes: number } | null
  /** Gives false when the file was to be removed and could not be. */
  answerOldCheckerNote(remove: boolean): boolean
  /** Gives whether the file is gone. */
  removeOldChecker(): boolean
}

/** The models, as far as the window reaches them. */
export type WindowModels = Pick<ModelHost, 'startAnyway' | 'retry' | 'stopDownload' | 'redownloadEmbedding'>

export function modelMethods(models: WindowModels, modelsFolder: string): ModelMethods {
  return {
    loadDefaultModel: models.startAnyway,
    retryModelDownloads: models.retry,
    stopModelDownload: models.stopDownload,
    notesModelStatus: () => notesModelState(modelsFolder),
    redownloadNotesModel: () => redownloadNotesModel(models, modelsFolder),
    setRewriter(on) {
      const isSaved = setReaderEnabled(on)
      followReaderSwitch()
      if (!isSaved) throw toldError(notSaved)
      return llmState.read().rewriter
    },
    oldChecker: () => findOldCheckerFile(modelsFolder),
    oldCheckerNote: () => pendingOldCheckerNote(modelsFolder),
    answerOldCheckerNote: (remove) => recordOldCheckerAnswer(modelsFolder, remove),
    removeOldChecker: () => deleteOldCheckerFile(modelsFolder),
  }
}
