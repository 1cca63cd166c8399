// Makes model files for tests, in milliseconds and from nothing: the application loads and asks them like large ones.

/**
 * A chat model that writes `answer` to whatever it is asked, and `afterTool` once its prompt holds a tool's result.
 * An `endless` one begins again instead of ending. Its tokens are those of a ChatML model: each marker is one.
 */
export function chatModel({ answer = 'I am a tiny model.', afterTool = null, endless = false } = {}) {
  const types = new Map([
    ...controlMarkers.map((marker) => [marker, tokenTypes.control]),
    ...markers.map((marker) => [marker, tokenTypes.userDefined]),
    ...[...byteLetters, ...letterPairs].map((token) => [token, tokenTypes.normal]),
  ])
  const answers = [answer, afterTool].filter((text) => text !== null).map((text) => cutUp(text, types))
  const tokens = [...types.keys()]
  const idOf = new Map(tokens.map((token, id) => [token, id]))

  // One number for each token written, one for any other token, one for "a tool has answered".
  const placeOf = new Map(answers.flat().map((token, place) => [token, place]))
  const width = roundUp(placeOf.size + 2, 32)
  const [other, toolAnswered] = [width - 2, width - 1]
  const embedding = matrix(width, tokens.length)
  tokens.forEach((token, id) => {
    embedding.set(placeOf.get(token) ?? other, id, 1)
  })
  embedding.set(toolAnswered, idOf.get('</tool_response>'), 1)

  // Attention looks for a tool's result, however far back: the last two numbers hardly turn with the position.
  const [query, key, value, output] = Array.from({ length: 4 }, () => matrix(width, width))
  for (let place = 0; place < width; place++) query.set(place, width - 2, 1)
  key.set(toolAnswered, width - 2, 100)
  value.set(toolAnswered, 0, Math.sqrt(2 / width))
  output.set(0, toolAnswered, 1)

  // What follows: the next token of an answer, else the first of the answer that is due.
  const next = matrix(width, tokens.length)
  const follow = (place, token, weight) => next.set(place, idOf.get(token), weight)
  follow(other, answers[0][0], 10)
  if (answers[1]) follow(toolAnswered, answers[1][0], 20)
  for (const written of answers) {
    written.forEach((token, index) => {
      follow(placeOf.get(token), written[index + 1] ?? (endless ? written[0] : '<|im_end|>'), 100)
    })
  }

  return modelFile(
    {
      'general.architecture': 'llama',
      'llama.context_length': u32(32768),
      'llama.embedding_length': u32(width),
      'llama.block_count': u32(1),
      'llama.feed_forward_length': u32(32),
      'llama.attention.head_count': u32(1),
      'llama.attention.layer_norm_rms_epsilon': f32(1e-6),
      'llama.rope.freq_base': f32(1e9),
      'tokenizer.ggml.model': 'gpt2',
      'tokenizer.ggml.pre': 'qwen2',
      'tokenizer.ggml.tokens': tokens,
      'tokenizer.ggml.token_type': [...types.values()].map(i32),
      'tokenizer.ggml.merges': letterPairs.map((pair) => [...pair].join(' ')),
      'tokenizer.ggml.eos_token_id': u32(idOf.get('<|im_end|>')),
      'tokenizer.ggml.add_bos_token': false,
      'tokenizer.chat_template': chatTemplate,
    },
    {
      'token_embd.weight': embedding,
      'output_norm.weight': ones(width),
      'output.weight': next,
      'blk.0.attn_norm.weight': ones(width),
      'blk.0.attn_q.weight': query,
      'blk.0.attn_k.weight': key,
      'blk.0.attn_v.weight': value,
      'blk.0.attn_output.weight': output,
      'blk.0.ffn_norm.weight': ones(width),
      'blk.0.ffn_gate.weight': matrix(width, 32),
      'blk.0.ffn_up.weight': matrix(width, 32),
      'blk.0.ffn_down.weight': matrix(32, width),
    },
  )
}

/** An embedding model of 384 numbers that reads 512 tokens: texts with the same letters are near each other. */
export function embeddingModel() {
  const [width, length] = [384, 512]
  const frame = ['[PAD]', '[UNK]', '[CLS]', '[SEP]', '[MASK]']
  const parts = [...'abcdefghijklmnopqrstuvwxyz0123456789.,:;!?$%&()+-*/="\'', ...pairsOfLetters]
  const tokens = [...frame, ...parts.map((part) => `▁${part}`), ...parts]
  const embedding = matrix(width, tokens.length)
  const random = randomNumbers()
  for (let id = frame.length; id < tokens.length; id++) {
    for (let place = 0; place < width; place++) embedding.set(place, id, random())
  }
  const norm = (name) => ({ [`${name}.weight`]: ones(width), [`${name}.bias`]: matrix(width) })
  const layer = (name, inputs, outputs) => ({
    [`blk.0.${name}.weight`]: matrix(inputs, outputs),
    [`blk.0.${name}.bias`]: matrix(outputs),
  })
  return modelFile(
    {
      'general.architecture': 'bert',
      'bert.context_length': u32(length),
      'bert.embedding_length': u32(width),
      'bert.block_count': u32(1),
      'bert.feed_forward_length': u32(32),
      'bert.attention.head_count': u32(12),
      'bert.attention.layer_norm_epsilon': f32(1e-12),
      'bert.attention.causal': false,
      'bert.pooling_type': u32(1),
      'tokenizer.ggml.model': 'bert',
      'tokenizer.ggml.token_type_count': u32(2),
      'tokenizer.ggml.tokens': tokens,
      'tokenizer.ggml.token_type': tokens.map((token) =>
        i32(frame.includes(token) ? tokenTypes.control : tokenTypes.normal),
      ),
      'tokenizer.ggml.padding_token_id': u32(0),
      'tokenizer.ggml.unknown_token_id': u32(1),
      'tokenizer.ggml.bos_token_id': u32(2),
      'tokenizer.ggml.seperator_token_id': u32(3),
      'tokenizer.ggml.mask_token_id': u32(4),
    },
    {
      'token_embd.weight': embedding,
      'token_types.weight': matrix(width, 2),
      'position_embd.weight': matrix(width, length),
      ...norm('token_embd_norm'),
      ...layer('attn_q', width, width),
      ...layer('attn_k', width, width),
      ...layer('attn_v', width, width),
      ...layer('attn_output', width, width),
      ...norm('blk.0.attn_output_norm'),
      ...layer('ffn_up', width, 32),
      ...layer('ffn_down', 32, width),
      ...norm('blk.0.layer_output_norm'),
    },
  )
}

const tokenTypes = { normal: 1, control: 3, userDefined: 4 }
const controlMarkers = ['<|endoftext|>', '<|im_start|>', '<|im_end|>']
const markers = ['tool_call', 'tool_response', 'think'].flatMap((name) => [`<${name}>`, `</${name}>`])
const chatTemplate = [
  "{% for message in messages %}{{ '<|im_start|>' + message.role + '\\n' + message.content + '<|im_end|>\\n' }}",
  "{% endfor %}{% if add_generation_prompt %}{{ '<|im_start|>assistant\\n' }}{% endif %}",
].join('')

const alphabet = [...'abcdefghijklmnopqrstuvwxyz']
const pairsOfLetters = alphabet.flatMap((first) => alphabet.map((second) => first + second))
/** Two letters are one token, as are a blank and the letter behind it: a prompt has about half as many as letters. */
const letterPairs = [...alphabet.map((letter) => `Ġ${letter}`), ...pairsOfLetters]

/** The letters by which such a vocabulary writes the 256 bytes. */
const byteLetters = (() => {
  let next = 256
  const isItself = (byte) => (byte > 32 && byte < 127) || (byte > 160 && byte !== 173)
  return Array.from({ length: 256 }, (_, byte) => String.fromCharCode(isItself(byte) ? byte : next++))
})()

/**
 * Cuts an answer into tokens of its own: words, and characters beyond ASCII in the middle, as large vocabularies do
 * too. Each token knows only the one behind it, so none may stand twice.
 */
function cutUp(answer, types) {
  const tokens = []
  for (const part of answer.split(/(<\/?(?:tool_call|tool_response|think)>)/)) {
    if (markers.includes(part)) tokens.push(part)
    else tokens.push(...cutText(Buffer.from(part), types))
  }
  if (new Set(tokens).size < tokens.length) throw new Error('A marker may stand in an answer once.')
  return tokens
}

function cutText(bytes, types) {
  const tokens = []
  const isBlank = (byte) => byte === 32 || byte === 10
  let begun = ''
  for (const [index, byte] of bytes.entries()) {
    begun += byteLetters[byte]
    const isLast = index === bytes.length - 1
    const isEnd = isLast || byte >= 0xc0 || (isBlank(byte) && !isBlank(bytes[index + 1]))
    // An end that stood before joins what is in front of it.
    while (isLast && types.has(begun) && tokens.length > 0) {
      types.delete(tokens.at(-1))
      begun = tokens.pop() + begun
    }
    if (!isEnd || types.has(begun)) continue
    types.set(begun, tokenTypes.normal)
    tokens.push(begun)
    begun = ''
  }
  if (begun) throw new Error(`“${bytes}” is too short to stand in an answer by itself.`)
  return tokens
}

/** Numbers in the order of the file: those of one output stand side by side. */
function matrix(inputs, outputs) {
  const numbers = new Float32Array(inputs * (outputs ?? 1))
  return {
    shape: outputs === undefined ? [inputs] : [inputs, outputs],
    numbers,
    set(input, output, number) {
      numbers[output * inputs + input] = number
    },
  }
}

function ones(length) {
  const vector = matrix(length)
  vector.numbers.fill(1)
  return vector
}

/** The same numbers on every machine, from -1 to 1. */
function randomNumbers() {
  let state = 1
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    return state / 2 ** 31 - 1
  }
}

const roundUp = (number, step) => Math.ceil(number / step) * step
const u32 = (value) => ({ type: 4, bytes: Buffer.from(new Uint32Array([value]).buffer) })
const i32 = (value) => ({ type: 5, bytes: Buffer.from(new Int32Array([value]).buffer) })
const f32 = (value) => ({ type: 6, bytes: Buffer.from(new Float32Array([value]).buffer) })
const u64 = (value) => Buffer.from(new BigUint64Array([BigInt(value)]).buffer)

function text(value) {
  const bytes = Buffer.from(value)
  return Buffer.concat([u64(bytes.length), bytes])
}

function fact(value) {
  if (typeof value === 'boolean') return { type: 7, bytes: Buffer.from([Number(value)]) }
  if (typeof value === 'string') return { type: 8, bytes: text(value) }
  if (!Array.isArray(value)) return value
  const items = value.map(fact)
  return {
    type: 9,
    bytes: Buffer.concat([u32(items[0].type).bytes, u64(items.length), ...items.map(({ bytes }) => bytes)]),
  }
}

/** The bytes of a GGUF file: what it says of the model, then the model's numbers. */
function modelFile(facts, tensors) {
  const padded = (bytes) => Buffer.concat([bytes, Buffer.alloc(roundUp(bytes.length, 32) - bytes.length)])
  const head = [
    Buffer.from('GGUF'),
    u32(3).bytes,
    u64(Object.keys(tensors).length),
    u64(Object.keys(facts).length),
  ]
  for (const [name, value] of Object.entries(facts)) {
    const { type, bytes } = fact(value)
    head.push(text(name), u32(type).bytes, bytes)
  }
  const data = []
  let offset = 0
  for (const [name, { shape, numbers }] of Object.entries(tensors)) {
    head.push(text(name), u32(shape.length).bytes, ...shape.map(u64), u32(0).bytes, u64(offset))
    data.push(padded(Buffer.from(numbers.buffer)))
    offset += data.at(-1).length
  }
  return Buffer.concat([padded(Buffer.concat(head)), ...data])
}
