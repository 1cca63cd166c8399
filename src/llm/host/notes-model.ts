import fs from 'node:fs'
import path from 'node:path'
import { embeddingModel } from '../../bridge/build-settings.ts'
import { modelFileName } from '../../platform/model-download.ts'
import { type EmbeddingStatus, embeddingStatus } from './embedding.ts'
import type { ModelHost } from './model-host.ts'

/** The model by which notes are found, as Settings tells of it. */
export type NotesModelState = {
  status: EmbeddingStatus
  /** Why there is none: it could not be fetched, or its folder takes no files. */
  fault: 'download' | 'unwritable' | null
}

export function notesModelState(modelsFolder: string): NotesModelState {
  const status = embeddingStatus()
  const isFetched = fs.existsSync(path.join(modelsFolder, modelFileName(embeddingModel)))
  return { status, fault: status === 'failed' && !isFetched ? 'download' : null }
}

/** Fetches the model again where it is missing or damaged. */
export async function redownloadNotesModel(
  models: Pick<ModelHost, 'redownloadEmbedding'>,
  modelsFolder: string,
): Promise<NotesModelState> {
  try {
    fs.mkdirSync(modelsFolder, { recursive: true })
    fs.accessSync(modelsFolder, fs.constants.W_OK)
  } catch {
    return { status: embeddingStatus(), fault: 'unwritable' }
  }
  await models.redownloadEmbedding()
  return notesModelState(modelsFolder)
}
