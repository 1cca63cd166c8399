/** The maker's server: bank sync and the version check. `ORVEL_LOCAL_API` replaces it. */
export const defaultSyncServer = 'https://sync.orvel-local.example'

/** The domains of the public model repository and of its file store; each stands for its subdomains too. */
export const modelRepositoryHosts = ['huggingface.co', 'hf.co']
