/**
 * Types two builders, each of which hands back a whole model file in memory.
 */
export function chatModel(options?: { answer?: string; afterTool?: string | null; endless?: boolean }): Buffer
export function embeddingModel(): Buffer
