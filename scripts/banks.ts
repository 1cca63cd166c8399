// Makes the banks of phrases with the embedding model, and names the phrases that would find the wrong thing.
import fs from 'node:fs'
import path from 'node:path'
import { parseArgs } from 'node:util'
import { embeddingModel } from '../src/bridge/build-settings.ts'
import { plainPhrase, toUnitLength } from '../src/llm/host/embedding.ts'
import {
  type BankFile,
  type BankName,
  bankNames,
  bankPath,
  nearestPhrases,
  phraseBank,
  vectorLength,
} from '../src/llm/host/phrase-bank.ts'
import { nearCategoryScore } from '../src/llm/worksheet/near-categories.ts'
import { appHelpMargin, appHelpThreshold } from '../src/llm/written/app-help.ts'
import { conceptThreshold, noNote, notes, tradeoffThreshold } from '../src/llm/written/notes.ts'
import { digestOf } from '../src/platform/file-download.ts'
import { modelFileName } from '../src/platform/model-download.ts'
import { startModelRuntime } from '../src/platform/model-runtime.ts'
import { bankPhrases } from './bank-phrases.ts'

const root = path.dirname(import.meta.dirname)
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { model: { type: 'string', default: path.join(root, 'models', modelFileName(embeddingModel)) } },
})
const wanted = positionals.length > 0 ? positionals : bankNames

/** A phrase that is no nearer to another than this finds nothing, and so nothing wrong. */
const leastFound: Record<BankName, number> = {
  // Five phrases decide there, so only a very near one does harm.
  router: 0.8,
  things: nearCategoryScore,
  help: appHelpThreshold,
  concepts: conceptThreshold,
  tradeoffs: tradeoffThreshold,
}

if (!fs.existsSync(values.model) || (await digestOf(values.model)) !== embeddingModel.sha256) {
  console.error(`The embedding model is missing, or is another one: ${values.model}`)
  process.exit(1)
}
const runtime = startModelRuntime()
await runtime.loadEmbeddingModel(values.model)

async function vectorsOf(phrases: string[]): Promise<string> {
  const vectors = new Float32Array(phrases.length * vectorLength)
  for (const [place, phrase] of phrases.entries()) {
    vectors.set(toUnitLength(await runtime.embed(plainPhrase(phrase))), place * vectorLength)
  }
  return Buffer.from(vectors.buffer).toString('base64')
}

for (const name of wanted as BankName[]) {
  const entries = bankPhrases[name]()
  const phrases = entries.map(([, phrase]) => phrase)
  const ofTexts = typeof entries[0][0] === 'number'
  const bank: BankFile = {
    dims: vectorLength,
    ...(ofTexts
      ? { entries: entries.map(([i, q]) => ({ i: Number(i), q })) }
      : { labels: entries.map(([label]) => String(label)), phrases }),
    vectors: await vectorsOf(phrases),
  }
  fs.mkdirSync(path.dirname(bankPath(name)), { recursive: true })
  fs.writeFileSync(bankPath(name), `${JSON.stringify(bank)}\n`)
  console.log(`${name}: ${phrases.length} phrases`)
  tellStrays(name)
}
await writeAskedVectors()
runtime.end()

/** The name under which a person knows what a phrase stands for. */
function titleOf(name: BankName, label: string | number): string {
  if (label === noNote) return 'no note'
  if (name === 'concepts' || name === 'tradeoffs') return notes(name)[Number(label)].topic
  return name === 'help' ? `entry ${Number(label) + 1}` : String(label)
}

/** Each phrase which, taken out of its bank, would find something else; the surest mistakes first. */
function tellStrays(name: BankName) {
  const bank = phraseBank(name as 'things')!
  const strays = bank.phrases.flatMap((phrase, place) => {
    const at = place * vectorLength
    const near = nearestPhrases(bank, bank.vectors.subarray(at, at + vectorLength), bank.phrases.length)
    const others = near.filter((each) => each.phrase !== phrase)
    const other = others.find(({ label }) => label !== bank.labels[place])
    const own = others.find(({ label }) => label === bank.labels[place])
    const lead = (other?.score ?? 0) - (own?.score ?? 0)
    return other && other.score >= leastFound[name] && lead > (name === 'help' ? -appHelpMargin : 0)
      ? [{ phrase, own: titleOf(name, bank.labels[place]), ownScore: own?.score ?? 0, other, lead }]
      : []
  })
  for (const { phrase, own, ownScore, other } of strays.toSorted((a, b) => b.lead - a.lead)) {
    console.log(
      `  "${phrase}" (${own}, ${ownScore.toFixed(2)}) would find "${other.phrase}" (${titleOf(name, other.label)}, ${other.score.toFixed(2)})`,
    )
  }
}

/** The questions of the tests stand in no bank, so their vectors lie beside them. */
async function writeAskedVectors() {
  const file = path.join(root, 'test/llm/written/asked-questions.json')
  const asked: { question: string; vector?: string }[] = JSON.parse(fs.readFileSync(file, 'utf8'))
  for (const each of asked) each.vector = await vectorsOf([each.question])
  fs.writeFileSync(file, `${JSON.stringify(asked, null, 2)}\n`)
}
