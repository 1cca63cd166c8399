import { type Told, toldError } from './told-error.ts'

/** Why a server gave no answer, or only a part of one: `fetch` says that it failed, and its cause speaks to programmers. */
export function connectionFailure(error: unknown, host: string): ReturnType<typeof toldError> {
  const { cause = error } = Object(error) as { cause?: unknown }
  const code = String(Object(cause).code)
  const told = /CERT|SIGN|SSL|TLS/.test(code)
    ? untrustedServer(host)
    : /^(?:ECONNRESET|EPIPE|UND_ERR_SOCKET)$/.test(code)
      ? lostServer(host)
      : unreachedServer(host)
  return toldError(told, { cause: error })
}

function unreachedServer(host: string): Told {
  return {
    en: `Could not reach ${host}. Check your internet connection and try again.`,
    ja: `${host}に接続できませんでした。インターネット接続を確認して、もう一度お試しください。`,
  }
}

function lostServer(host: string): Told {
  return {
    en: `The connection to ${host} broke off. Try again in a moment.`,
    ja: `${host}との接続が途中で切れました。時間をおいて、もう一度お試しください。`,
  }
}

function untrustedServer(host: string): Told {
  return {
    en: `There is no safe connection to ${host}. Check the date of this machine, and whether this network wants a sign-in.`,
    ja: `${host}に安全に接続できません。この端末の日付と、ネットワークへのサインインが必要かどうかを確認してください。`,
  }
}

/** What is wrong where a web page came: that of a hotel or a train, or of a server that is being repaired. */
export function pageInstead(host: string): Told {
  return {
    en: `Could not reach ${host}. A web page answered in its place. Does this network want a sign-in?`,
    ja: `${host}に接続できませんでした。代わりに別のウェブページが応答しました。このネットワークへのサインインが必要かもしれません。`,
  }
}

/** What a server says by a status alone. */
export function serverRefusal(server: string, status: number): Told {
  return {
    en: `${server} answered ${status}. Try again later.`,
    ja: `${server}がエラーを返しました（${status}）。時間をおいて、もう一度お試しください。`,
  }
}
