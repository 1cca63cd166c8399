/*
 * Answers small talk with prepared replies, so that greetings, thanks and questions about the
 * application need no look-up. A question is stripped of its punctuation and then held against the
 * ordered table `replies`; the first entry that fits gives a fixed text or builds one from
 * `Surroundings`, and null tells the caller that nothing fitted. The patterns are put together
 * from shared word groups once, while the module loads, and nothing is remembered between
 * questions. Whether there are rows decides, in many replies, between an invitation to ask and the
 * advice to import a file first.
 */
import { doubtPattern } from '../reader/follow-up-words.ts'
import { appNames, isReaderWord } from '../reader/reader-words.ts'
import { whole, words } from '../reader/wording.ts'
import { asksAboutPrivacy, tellPrivacy } from './privacy.ts'
import type { Mode } from './written-answer.ts'

/** What the replies depend on. */
type Surroundings = {
  /**
   * False turns the invitations into advice to import a file, since there is nothing to ask about
   * yet.
   */
  hasRows: boolean
  todayIso: string
  mode: Mode
  /** The chat model that is loaded. */
  model?: { name: string; bytes?: number }
  /** Whether a small model helps to read questions. */
  hasReader?: boolean
}

/** The reply to a greeting, to thanks, or to a question about the application itself; null for all else. */
export function answerSmallTalk(question: string, surroundings: Surroundings): string | null {
  // Runs of blanks and punctuation become one blank, so "Hello, there!" is tested as "Hello there"
  // and the patterns need not allow for commas. Apostrophes stay, which is why the patterns list
  // both "what's" and "whats". Capitals stay as well, because `givenName` tells a name from a
  // plain word by them.
  const text = question.replace(/[\s,;:!?.…]+/g, ' ').trim()
  // The order of the table is part of its meaning: a wording that fits two entries gets the reply
  // of the upper one. "Thanks, bye" is therefore a farewell, as that entry stands above the one
  // for thanks.
  for (const { said, reply } of replies) {
    // The same RegExp objects serve every question, so none may carry the g or y flag: `test`
    // would then go on from where the last match ended and miss the next question.
    if (!(typeof said === 'function' ? said(text) : said.test(text))) continue
    // A reply that is a function gets the stripped text, not the question as it was typed, so it
    // sees the same words that `said` has just accepted.
    return typeof reply === 'string' ? reply : reply(surroundings, text)
  }
  return null
}

/** The reply to a remark that asks nothing, in whatever words. */
export function answerRemark(remark: string, { hasRows }: Pick<Surroundings, 'hasRows'>): string {
  // Thanks are looked for first, so a remark that holds both thanks and something else is answered
  // as thanks, whether there are rows or not.
  if (thanked.test(remark)) return welcome
  return hasRows ? 'Noted. Ask on whenever you like.' : `Noted. ${importFirst}`
}

/** Who answers here, what can be asked, and where the rest is. */
function aboutText({ hasRows, mode }: Pick<Surroundings, 'hasRows' | 'mode'>): string {
  // Only local mode says that the transactions stay on the machine too. In any other mode the bank
  // sends them, so the promise covers the questions alone.
  const where =
    mode === 'local'
      ? 'Your transactions and your questions stay on it.'
      : 'Your questions stay on it, and your bank sends its transactions here.'
  // Begins with a blank because it is set straight behind the last full stop of the reply; the
  // same holds for `sample` in `howToBegin`.
  const start = hasRows
    ? ''
    : ' Import a file from your bank to begin with; the first page also has a sample to try.'
  // The line breaks and dashes inside this template are part of the reply and make its list.
  // Indenting these lines to suit the code would put the blanks into the text that people read.
  return `I am Orvel Local, and I answer questions about your money from the ledger on this machine. ${where}

Ask in plain words, for example:
- How much did I spend on groceries in May?
- What were my largest purchases last month?
- Am I over my plan, and how much a day is left?
- Which subscriptions am I paying for?
- How long would my savings last?

Then ask on, with "and in April?", "by merchant", "without rent" or "why?". I tell you what is in your ledger, and never what to buy or sell.${start}`
}

/** The way from nothing to the first month. */
function howToBegin({ hasRows }: Pick<Surroundings, 'hasRows'>): string {
  const sample = hasRows ? '' : ' To look around before that, try the sample data on the Spending screen.'
  return `Download your transactions on your bank's website, as a CSV, Excel or OFX file for example. Then press "Import" at the top and choose that file; Orvel shows what it read before anything is added. What you pay in cash you note with "Add" on the Transactions screen. The Spending screen then shows where your money went, and I answer questions about it.${sample}`
}

/** What to ask, or to do first, for the end of a reply. */
export function whatToAsk(hasRows: boolean): string {
  // Both texts are constants declared further down. That works because this function is called
  // only after the module has loaded, from the reply functions and not while the table is built.
  return hasRows ? invitation : importFirst
}

const invitation =
  'Ask about your spending, your plan, your subscriptions, your largest purchases or what is in your accounts.'
/**
 * A full sentence of its own, so that it can follow "Noted.", a greeting or a word of sympathy
 * unchanged.
 */
const importFirst = 'Import a file from your bank, and ask me what is in it.'

/**
 * Also the reply of an entry in `replies`, which reads it while the table is being built, so it
 * must be declared above that table.
 */
export const onlyEnglish =
  'I read and answer questions in English. Names of shops, accounts and categories can be in any language.'

type Reply = {
  /**
   * A function stands where one pattern cannot decide, as with a given name, which needs a check
   * of capitals and of known words after the match.
   */
  said: RegExp | ((text: string) => boolean)
  reply: string | ((surroundings: Surroundings, text: string) => string)
}

/**
 * These word groups are pasted into the patterns below as text. The outer brackets keep the
 * alternatives together, so that a "?" behind the group makes the whole of it optional; without
 * them the first and last words would join up with their neighbours in the pattern.
 */
const hello = '(hi|hello|hey|hiya|howdy|yo|greetings|good (morning|afternoon|evening|day))'
const thanks = '(thanks|thank (you|u)|thx|ty|cheers|much appreciated|i appreciate (it|that))'
/**
 * Built from the same group as the entry for thanks, so a new way of thanking added to `thanks` is
 * known to `answerRemark` as well.
 */
const thanked = words(thanks)
const welcome = 'You are welcome.'
/**
 * Carries its own "?", unlike `hello` or `noted`, so it can be left out wherever it is used. The
 * greeting uses it twice, which leaves room for "hello again orvel".
 */
const whom = '(there|again|orvel|everyone|all|friend)?'
const soThen = '(ok|okay|alright|right|well|cool|great|perfect|nice|good|no)?'
const noted =
  "(ok|okay|k|cool|nice|great|good|awesome|perfect|excellent|amazing|wonderful|got it|gotcha|makes sense|understood|i see|right|sure|alright|fine|yep|yup|yes|yeah|no|nope|hm+|haha+|lol|wow|ouch|interesting|fair enough|noted|(i'm|im|i am) (doing)? (fine|good|ok|okay|great|well)|(that's|thats) (good|great|nice|fine|bad|a lot|interesting|crazy|good to know)|good to know)"

const thisApp = '(it|this|orvel|this app|the app)'
/**
 * Holds `thisApp`, so it must come after it. It has no alternatives outside brackets, which lets
 * it stand both in an optional group and behind a bare "|".
 */
const newHere = `(i'm|im|i am|we are|we're) new (here|to ${thisApp})`

const asksOwnName = whole("(what's|whats|what is|(do|did) you (know|remember)) my name", 'who am i')

/** "I'm Sam", but neither "I'm broke" nor "I am over". */
function givenName(text: string): string | null {
  const [, opening, name] =
    /^(?:(?:hi|hello|hey) )?(my name(?:['’]?s| is)|call me|i['’]?m|i am) (\p{L}[\p{L}'’-]{1,20})$/iu.exec(
      text,
    ) ?? []
  const isName = name && (/^\p{Lu}/u.test(name) || /^(?:my|call)/i.test(opening)) && !isReaderWord(name)
  // Only the first letter is raised and the rest stays as typed, so "mcKay" becomes "McKay".
  return isName ? name[0].toUpperCase() + name.slice(1) : null
}

// "What day?" alone is about the last answer.
const dateWording = whole(
  "(what|which|what's|whats|what is|tell me) (the|today's|todays|current)? (day|date|month|year) (of the week)? (is it|is today|it is|today|now|is it today|is it now)",
  "(what's|whats|what is|tell me) (the|today's|todays) (current)? (date|day)",
  "(what's|whats|what is|which day is) today",
)

/** Asked in this order; the first that fits replies. */
const replies: readonly Reply[] = [
  {
    said: whole(`${hello} ${whom} ${whom}`),
    reply: ({ hasRows }) => `Hello. ${whatToAsk(hasRows)}`,
  },
  {
    said: whole(
      `(${hello} ${whom})? (how are (you|things)|how (r|are) (u|ya)|how're you|how('s| is|s) it going|how('s| is|s) (your|the) day|how do you do|what('s| is|s) up|are you (ok|okay|well)) (doing|going)? (today|tonight|now|this (morning|afternoon|evening))?`,
    ),
    reply: ({ hasRows }) => `All is well here. ${whatToAsk(hasRows)}`,
  },
  {
    said: whole(
      `${soThen} (thanks|thank|thx|ty)? (you)? (bye|bye bye|goodbye|good bye|see (you|ya) (later|soon|tomorrow)?|good ?night|cya|ttyl|(i'm|im|i am|we're|we are) (all)? done|that's (it|all)|thats (it|all)|that (is|was|will be) (it|all)) (for (now|today))? (thanks|thank you)?`,
    ),
    reply: 'Goodbye. Everything is saved on this machine.',
  },
  {
    said: whole(
      `${soThen} (many)? ${thanks} ((so|very) much|a (lot|bunch|million|ton)|again|orvel)? (for (that|this|it|everything|(your|the|all the|all your) help( with (my|the|this|that|our)( \\S+)?)?|helping( me)?|the (info|information|answer)))? (that (helps|helped)|that('s| is|s) (great|helpful|all|perfect|good))? (a lot)?`,
    ),
    reply: welcome,
  },
  {
    said: whole(
      '(actually|ah|oh|ok|no)? (sorry|my bad|oops|never ?mind|nvm|forget (it|that|about it)|ignore that|scratch that|no worries|wrong (chat|window)) (about that|then|my bad|never ?mind)?',
    ),
    reply: 'No problem.',
  },
  {
    said: whole(`(oh|ah|well)? ${noted} (${noted})? (then|thanks|one)?`),
    // Handed on because the pattern also lets "thanks" stand at the end: "yep thanks" ends up
    // here, and `answerRemark` answers it with `welcome` and not with "Noted."
    reply: (surroundings, text) => answerRemark(text, surroundings),
  },
  {
    said: whole(
      '(well done|(good|great|nice) (work|job|app)|(i)? (love|like) (it|this|you|this app|orvel)|(this( app)?|orvel|you) (is|are|looks?|seems?) (so|very|really|pretty)? (good|great|nice|cool|awesome|amazing|useful|helpful|smart))',
    ),
    reply: 'Thank you. That is good to hear.',
  },
  {
    said: doubtPattern,
    reply:
      'Every figure is counted from the transactions in your ledger. To see them, ask for a list, for example "Show all purchases in May". If I took your question for another one, please ask it in other words.',
  },
  {
    said: whole(
      `(${appNames} (are|is|r|'re)|you're|youre|this is|that's|thats|that is|that was)? ((so|very|really|pretty|completely|totally|just)? (useless|stupid|dumb|terrible|awful|bad|annoying|crap|garbage|rubbish|nonsense)|not (very|really|so|that)? helpful)`,
      '(what the|oh)? (fuck|shit|damn|hell|wtf|ffs|argh+)( (you|off|this|it))?',
      "(you|u) (don't|dont|do not) (understand|get) (me|it|anything|this)",
    ),
    reply:
      'I am sorry. I only understand questions about your ledger, and plain ones best, like "How much did I spend on groceries in May?"',
  },
  { said: asksOwnName, reply: 'I do not know your name. I know what is in your ledger, and no more.' },
  {
    said: (text) => givenName(text) !== null,
    // The name is worked out a second time from the same text that `said` accepted, so it cannot
    // be null here.
    reply: (_, text) => `Nice to meet you, ${givenName(text)}. Ask me anything about your money.`,
  },
  { said: dateWording, reply: ({ todayIso }) => `Today is ${wholeDate(todayIso)}, by this machine's clock.` },
  {
    said: words(
      `(which|what) (kind of|sort of|language|ai)? (model|llm|ai|gpt) (is|are|do|does|runs?|powers?|am i)`,
      "(what's|whats|what is) (the|your) (model|llm)",
      `(are|is) ${appNames} (a|an|using|based on|running|built on|powered by)? (chatgpt|gpt\\S*|claude|gemini|llama|qwen|copilot|llm|language model)`,
      'how many parameters|how (big|large|small) (is|are) (the|your)? (language|chat|ai)? model|what size (is|are) (the|your)? model',
      `what (are|is) ${appNames} (running|built on|based on|powered by)`,
      `(do|does) ${appNames} (use|have|need|run on) (an?|any|some)? (ai|artificial intelligence|llm|(language|chat|second)? models?)`,
      'is (there|this) (an?|any)? (ai|llm|(language|chat|second) model)',
    ),
    reply: aboutModel,
  },
  {
    said: words(
      'are you (a|an)? (real|actual)? (person|human|robot|bot|ai|machine|program|alive|real|sentient|conscious)',
      'am i (talking|speaking|chatting) (to|with) (a|an)? (real)? (person|human|robot|bot|ai|machine)',
      'do you (ever)? (sleep|eat|dream|feel|have feelings)',
      `who (made|built|created|wrote|trained|makes|is behind) ${appNames}`,
    ),
    reply: `I am a program on this machine, not a person. No one else reads what you ask here.`,
  },
  {
    said: words(
      `how (do|does|did|can) (you|orvel|this app|the app|this|it) (actually)? (work|know|work (it|that|this) out|calculate|compute|(get|find|come up with|arrive at) (the|that|this|my|your|an|its|these)? (answers?|figures?|numbers?))(?! (my|how|if|when|what|much)\\b)`,
      'where (do|does) (the|your|these|those|my)? (answers?|figures?|numbers?) come from',
      `how (accurate|reliable|exact|certain) (are|is) ${appNames}`,
      '(what|which|how many) (tools?|skills?|functions?) (do|can|does) (you|orvel|it) (have|use|know)',
    ),
    reply:
      'A question is read as one look-up: what to count, where and when. That look-up runs over your ledger on this machine, and every figure of an answer is checked against it before you see it. What could not be read for certain is asked back, not guessed.',
  },
  {
    said: whole(
      `(so|ok|okay|and|${hello})? (${newHere})? (how|where) (do|can|should|would|to) (i|we)? (get)? (start|started|begin) (here|(with|using) ${thisApp})?`,
      `(${newHere})? what (do|should|must|can) (i|we) (have to|need to)? do first`,
      `(${newHere})? (what's|whats|what is) the first (step|thing (to do|(i|we) (should|must|have to|need to) do))`,
      `getting started|${newHere}`,
    ),
    reply: howToBegin,
  },
  {
    said: whole(
      `(so|ok|okay|and|${hello})? (who|what) (are|r) (you|u) (exactly)?`,
      `(what's|whats|what is) your name`,
      `(so|ok|okay|and|${hello})? what (all|else)? (can|do|does|could) ${appNames} (actually|all|even)? (do|know|help( me)? with|answer|offer|tell me|show me) (for me|about)?`,
      `(what's|whats|what is|what are) ${appNames} (able to do|good at|good for|for|about)`,
      'what (kind of|sort of)? (things|questions|stuff)? (can|could|should) i (ask|do|say) (you|here|about)? (here|about)?',
      `(how) (do|can|should) (i|you) (use|help) (me|${appNames})?`,
      '((can|could) you|i need( some)?|please)? help (me)? (please|with (this|my (money|budget|finances|spending)))?',
      '(what|tell me) (is|about) (orvel|orvel local|this app|this|yourself)',
    ),
    reply: aboutText,
  },
  {
    said: words('bank(ing)? (account)? (password|login|log-?in|pin|credentials)s?'),
    reply:
      'Orvel never sees how you log in to your bank. A file from your bank needs no login, and bank sync goes through Plaid, in your browser: Orvel keeps only the token with which it asks for new transactions.',
  },
  {
    said: whole(
      '(do|must) (i|we) (need|have)? (an|to (have|create|make|open|get) an) account (for|to use|with|in|at)? (this|orvel|it|this app|the app|here)?',
      '(do|must) (i|we) (need to|have to)? (sign up|register|log ?in|sign in) (for|to|with|here)? (this|orvel|it|use it|use this)?',
    ),
    reply: 'No. There is nothing to sign up for: your ledger is a file on this machine.',
  },
  { said: asksAboutPrivacy, reply: ({ mode }, text) => tellPrivacy(text, mode) },
  {
    said: words(
      '(tell|know|sing|write|give|make) (me|us)? (any|a|an|some|another|up)? (good|funny|short)? (jokes?|riddles?|poems?|songs?|story|stories)',
      'make me laugh',
      "(what's|whats|what is|how's|how is) the (weather|temperature|time)|what time is it|will it rain",
    ),
    // The time of day is turned down here although the date is answered above: `Surroundings`
    // brings the day and no hour.
    reply: ({ hasRows }) => `I only know about money, and that from your own ledger. ${whatToAsk(hasRows)}`,
  },
  {
    said: words(
      '(speak|talk|understand|answer|write|reply|translate) (to me|me|this|that|it)? (in|to|into)? (french|spanish|german|japanese|chinese|arabic|italian|portuguese|hindi|korean|russian|dutch|polish|turkish|(any|an)?other languages?)',
    ),
    reply: onlyEnglish,
  },
  {
    said: words(
      "(i'm|im|i am|i feel|i've been|feeling) (so|very|really|a bit|quite|just)? (stressed|worried|anxious|struggling|overwhelmed|scared|broke|down|low|depressed)",
      '(rough|bad|hard|tough|stressful|difficult) (week|day|month|time) (for me|lately|at work)?$',
    ),
    // The offer names only what can be looked up in a ledger with rows; without any, the way to
    // import takes its place. As the last entry, it gets only what no entry above has taken.
    reply: ({ hasRows }) =>
      `I am sorry to hear that. ${hasRows ? 'If money is a part of it, I can show you what went out last month, what repeats every month, or how long your cash would last.' : importFirst}`,
  },
]

/**
 * A function declaration and not a constant, so that `replies` above can already refer to it while
 * the module loads.
 */
function aboutModel({ model, hasReader }: Surroundings): string {
  // Added to the end of both replies, with a loaded chat model or without, since the small model
  // is told of apart from it.
  const reader = hasReader
    ? ' Where the rules do not understand a question, a small model that ships with Orvel helps to read it.'
    : ''
  if (!model) {
    return `No chat model is loaded. Your questions are read by rules that people wrote, and each figure comes from your ledger.${reader}`
  }
  // An unknown size and a size of 0 both leave the figure out, so "0.0 GB" is not shown. A
  // gigabyte is 1e9 bytes here: 4,920,000,000 bytes read as "4.9 GB".
  const size = model.bytes ? `, ${(model.bytes / 1e9).toFixed(1)} GB` : ''
  // Takes the file ending off the name, in capitals or not, and only at the very end.
  return `The chat model is ${model.name.replace(/\.gguf$/i, '')}${size}, and it runs on this machine. Few answers need it: your questions are read by rules that people wrote, each figure comes from your ledger, and what explains money was written in advance.${reader}`
}

/**
 * A bare ISO day is read as midnight in UTC, so it has to be written in UTC too. In the zone of a
 * machine west of Greenwich, May 1 would come out as April 30.
 */
function wholeDate(day: string): string {
  // `as const` keeps "long" and "numeric" as exact types; widened to string, they would not be
  // accepted as date options.
  const options = {
    weekday: 'long',
    month: 'long',
    day: 'numeric',
    year: 'numeric',
    timeZone: 'UTC',
  } as const
  return new Date(day).toLocaleDateString('en-US', options)
}
