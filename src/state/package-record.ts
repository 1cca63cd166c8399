import record from '../../package.json' with { type: 'json' }

/** The application's own package record. Its version is the version of the application everywhere. */
export const packageRecord: { name: string; version: string } = record
