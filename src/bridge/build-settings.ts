/** The maker's server: bank sync and the version check. `ORVEL_LOCAL_API` replaces it. */
export const defaultSyncServer = 'https://sync.orvel-local.example'

/** Where a person can get each version. */
export const downloadPageUrl = 'https://orvel-local.example/download'

/** The folder of the maker's server in which installed copies look for newer builds. `npm run package` can set another. */
export const updateFeed = 'https://orvel-local.example/updates/'

/**
 * The Ed25519 key (SPKI, base64) that a newer build must be signed with. `npm run package` sets it; a build without
 * one takes no updates.
 */
export const updatePublicKey: string = ''

/** The web site that holds the help pages too, each under its name. Empty: there is none, and Help leads to none. */
export const helpSite: string = ''

/** Where feedback goes, by the person's own mail program. */
export const feedbackAddress = 'feedback@orvel-local.example'

/** The domains of the public model repository and of its file store; each stands for its subdomains too. */
export const modelRepositoryHosts = ['huggingface.co', 'hf.co']

/** Where models are fetched from. */
export const modelRepository = 'https://huggingface.co'

/** Turns a text into numbers that lie near those of a text with the same meaning. */
export const embeddingModel = {
  reference: 'CompendiumLabs/bge-small-en-v1.5-gguf/bge-small-en-v1.5-q8_0.gguf',
  revision: 'd32f8c040ea3b516330eeb75b72bcc2d3a780ab7',
  bytes: 36_806_944,
  sha256: 'ec38e8da142596baa913124ae50550de284b6916bf59577ef2f0cb9660c2f514',
}

/** Writes what no rule could answer. */
export const chatModel = {
  reference: 'Qwen/Qwen3-0.6B-GGUF/Qwen3-0.6B-Q8_0.gguf',
  revision: '23749fefcc72300e3a2ad315e1317431b06b590a',
  bytes: 639_446_688,
  sha256: '9465e63a22add5354d9bb4b99e90117043c7124007664907259bd16d043bb031',
}

/** In tokens: what the chat model can hold of a conversation, its answer included. */
export const chatContextSize = 4096
