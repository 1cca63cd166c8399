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

/** Where feedback goes, by the person's own mail program. */
export const feedbackAddress = 'feedback@orvel-local.example'

/** The domains of the public model repository and of its file store; each stands for its subdomains too. */
export const modelRepositoryHosts = ['huggingface.co', 'hf.co']
