import fs from 'node:fs/promises'
import path from 'node:path'
import * as runtime from 'onnxruntime-web'
import { readerFolder } from './reader-files.ts'
import { wordSplitter } from './word-pieces.ts'

/** Loads one of the models that ship with the application, and what splits texts into the pieces that both know. */
export async function loadReaderModel(file: string) {
  // More of them wait for one another on a machine that also does other things.
  runtime.env.wasm.numThreads = 1
  const [session, vocabulary] = await Promise.all([
    runtime.InferenceSession.create(path.join(readerFolder, file)),
    fs.readFile(path.join(readerFolder, 'vocabulary.txt'), 'utf8'),
  ])
  return { session, split: wordSplitter(vocabulary) }
}
