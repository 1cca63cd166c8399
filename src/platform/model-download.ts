import fs from 'node:fs'
import path from 'node:path'
import { modelRepository } from '../bridge/build-settings.ts'
import { toldError } from '../bridge/told-error.ts'
import { digestOf, fetchFile, sizeOf, type WantedFile } from './file-download.ts'
import { hasRoomFor } from './free-space.ts'
import { RefusedRequest } from './server-answer.ts'

/** One file of the public model repository, as it was when this build was made. */
export type ModelFile = WantedFile & {
  /** Its owner, its repository and its name there, parted by slashes. */
  reference: string
  revision: string
}

export type FetchOptions = {
  signal: AbortSignal
  /** Whether a file that is missing is fetched. */
  mayAsk: boolean
  /** Whether a file that is there is looked through first: a failing disk changes what it holds. */
  recheck?: boolean
  /** Told how many bytes are there. */
  onProgress?(received: number): void
}

/** The name of a model's file in the models folder. */
export function modelFileName({ reference }: ModelFile): string {
  const [owner, , name] = reference.split('/')
  return `hf_${owner}_${name}`
}

/** How much of a model is in `folder` already. */
export function receivedBytes(model: ModelFile, folder: string): number {
  const file = path.join(folder, modelFileName(model))
  return sizeOf(file) || sizeOf(`${file}.part`)
}

/**
 * Gives the path of a model in `folder`, or null when it is missing and may not be fetched. A download goes on from what an
 * earlier one left. Raises an error named "RefusedRequest" where asking again soon would give the same.
 */
export async function fetchModel(
  model: ModelFile,
  folder: string,
  { signal, mayAsk, recheck, onProgress = () => {} }: FetchOptions,
  repository = modelRepository,
): Promise<string | null> {
  const file = path.join(folder, modelFileName(model))
  const isThere = sizeOf(file) === model.bytes && (!recheck || (await digestOf(file)) === model.sha256)
  if (isThere) return file
  fs.rmSync(file, { force: true })
  if (!mayAsk) return null
  fs.mkdirSync(folder, { recursive: true })
  const partial = `${file}.part`
  const missing = model.bytes - sizeOf(partial)
  if (missing > 0 && !hasRoomFor(missing, folder)) {
    throw toldError({
      en: 'There is too little room on the disk for the language models. Make some free space and try again.',
      ja: '言語モデルのための空き容量が、ディスクにありません。空きを増やしてから、もう一度お試しください。',
    })
  }
  const [owner, repositoryName, name] = model.reference.split('/')
  const address = new URL(`/${owner}/${repositoryName}/resolve/${model.revision}/${name}`, repository)
  if (!(await fetchFile(address, model, partial, { signal, onProgress }))) {
    throw new RefusedRequest({
      en: 'The model that arrived is not the one that was expected, so it was deleted. Try again later.',
      ja: '届いたモデルが本来のものと違っていたため、削除しました。あとでもう一度お試しください。',
    })
  }
  fs.renameSync(partial, file)
  return file
}
