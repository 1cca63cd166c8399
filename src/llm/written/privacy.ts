/*
 * Recognises a question about where the person's data goes and writes a prepared answer to it.
 * Recognition needs a word of travel or secrecy together with something it can be about, and a
 * request for a figure overrules both. The answer does not repeat that test: it picks its text by
 * mode and, without a bank feed, its opening by the wording of the question. The patterns are
 * constants read when the functions run, so neither function can be called before this module has
 * loaded.
 */
import { syncServer } from '../../state/sync-server.ts'
import { appNames } from '../reader/reader-words.ts'
import { words } from '../reader/wording.ts'
import type { Mode } from './written-answer.ts'

/** Whether a question is where the person's data is and who sees it. */
export function asksAboutPrivacy(text: string): boolean {
  return (
    text.split(' ').length <= 20 &&
    whereItGoes.test(text) &&
    ownThings.test(text) &&
    !asksForFigure.test(text)
  )
}

/**
 * The second alternative is broad on purpose of short questions: "is it offline" has no other
 * owner than "it". It proves little alone and counts only beside a match of whereItGoes.
 */
const ownThings = words(
  '(my|our|the|any|all|this) (\\S+)? (data|transactions?|ledger|info|information|finances|questions?|numbers|files?|records?|details|chats?|conversations?|history|privacy)',
  `${appNames}|anything|it|everything|anyone|anybody|someone|who`,
)
const whereItGoes = words(
  'private|privacy|offline|cloud|telemetry|servers?|phones? home|third part(y|ies)|uploads?|uploaded|uploading|encrypted',
  '(is|are|be|stay|kept|keep|how) (\\S+ ){0,4}(safe|secure|secured|protected|confidential)',
  '(need|needs|use|uses|using|require|requires|connected to|connect to|access|without|over) (the|an)? internet',
  // "Spent on the internet" asks for a bill.
  '(data|ledger|info|information|it|this|stored|kept|saved|put|posted) (\\S+ ){0,3}on the internet',
  '(sent|send|sends|sending|goes?|going|shared?|shares|sharing|leak|leaks|leaked|transmit\\w*|sell|sells|selling|sold) (\\S+ ){0,4}(anywhere|anyone|anybody|somewhere|someone|others|companies|advertisers|out|away|off|data|information|info|transactions|ledger)',
  '(leave|leaves|leaving|stay|stays|staying|remain|remains|stored|kept|saved|held|lives?|living|keep|keeps) (\\S+ ){0,3}(machine|mac|computer|laptop|pc|device|local|locally|here|private)',
  '(track|tracks|tracking|spy|spies|spying|watch|watching|collect|collects|collecting) (on)? (me|us|my|our|data|you)(?! (spending|budget|expenses|money)\\b)',
  // "Where do I see my transactions?" asks for them.
  '(?<!\\b(i|we)\\s+)(sees?|reads?|access|accesses|looks? at|stores?|keeps?|collects?) (my|our) (data|transactions?|ledger|info|information|finances|questions?|chats?)',
  'where (is|are|does|do) (my|our|the|all my) (data|transactions?|ledger|info|information|files?) (go|live|stay|stored|kept|saved|end up|located)?$',
)
const asksForFigure = words(
  'how much (is|was) (it|that|this)',
  "(how much|how many|what('s| is| was| were| did)|total|show|list) (\\S+ ){0,8}(spend|spent|spending|costs?|paid|pay|paying|bills?|balances?|owed?|income|budget|charged?|save|saved|left)",
)

/**
 * The answer says that everything stays, so a question about staying opens with "Yes." and one
 * about leaving with "No." A word of staying that is added to whereItGoes belongs here too, or its
 * question is denied.
 */
const asksWhetherItStays = words(
  'stay|stays|staying|remain|remains|kept|keep|keeps|lives?|stored|saved|private|safe|secure|secured|protected|local|locally|offline|encrypted|confidential',
)

/** Where the data stays; `mode` is whether a bank feed is connected. */
export function tellPrivacy(question: string, mode: Mode): string {
  // The question plays no part here, so this text has no yes or no. Only the host name of the
  // address is shown, and an address that does not parse makes URL throw instead of giving an
  // answer.
  if (mode === 'connected') {
    return `Your ledger, your questions and every answer stay on this machine. Only your bank feed travels: Orvel calls ${new URL(syncServer()).hostname}, which gets new transactions from Plaid and passes them on, and keeps nothing but the connection token. Besides that Orvel fetches its language models once, and asks whether a newer version is out, which Settings can switch off.`
  }
  // "Where is my data?" cannot be answered by yes or no, so it gets no opening.
  const isOpen = /^(?:where|who|how|what)\b/i.test(question)
  const opening = isOpen ? '' : asksWhetherItStays.test(question) ? 'Yes. ' : 'No. '
  return `${opening}Everything stays on this machine: your ledger, your questions and every answer. There is no account, and nothing of yours is sent anywhere. By itself Orvel only fetches its language models, once, and asks whether a newer version is out, which Settings can switch off. Neither request says anything about you.`
}
