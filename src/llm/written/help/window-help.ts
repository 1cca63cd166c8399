/*
 * Answers questions on the application itself: starting over, undoing, language, keys, panels,
 * settings, updates, saving and what it cannot do. Most of the work lies in telling these from
 * questions on money that use the same words, which lookaheads in `test` and the words in `except`
 * do. Word lists needed on both sides of a verb are kept as bracketed strings and pasted into the
 * patterns. Keys and button names recur in several answers, so a change to one has to be made in
 * each of them.
 */
import { words, wordsSource } from '../../reader/wording.ts'
import type { HelpEntry } from '../help-entries.ts'

// The window and the application as a whole.

export const startFresh: HelpEntry = {
  examples: [
    'How do I begin again with nothing in it?',
    'How do I get rid of everything that I put in?',
    'Can I make it like new again?',
  ],
  test: words(
    '(reset|wipe|erase|clear|delete) (the|this|my)? (app|orvel|everything|all of it|all my data|my data|data|ledger)',
    // "How do I delete it?" is about a row.
    '(reset|wipe) it|(reset|wipe|erase|clear|delete) it all|wipe all',
    'start (fresh|over|again|from zero|from scratch|clean)|factory reset',
    '(reset|delete|erase|wipe|clear|remove) .* everything',
    'everything gone|(it|them) all gone|all (of it)? gone',
  ),
  answer: {
    local:
      '"Start fresh", at the bottom of the sidebar, deletes every transaction, plan, rule, goal and balance on this machine, and the copies made before updates. It asks first. "Data & export", above it, saves your transactions in a file, if you want to keep them.',
    connected:
      '"Start fresh", at the bottom of the sidebar, deletes every transaction, plan, rule, goal and balance on this machine, and the copies made before updates. It asks first. A connected bank stays connected and sends its history again, so disconnect it before if that should go too.',
  },
}

export const undoing: HelpEntry = {
  test: words(
    'undo|undone|revert',
    '(by|was a|made a) (mistake|accident)|accidentally|mistakenly|unintentionally',
    '(deleted|removed|merged) .* (back|restored?)|(restore|recover|get back|bring back) .* (deleted|removed|merged)',
  ),
  // Money can be sent by mistake, too.
  except: words('charged?|paid|pay|bought|spent|sent|ordered'),
  answer:
    'Most things can be changed back where you did them: "Restore" brings back a hidden row or an archived category, "Unsplit" joins a split, and a row takes its old category again when you pick it. To take back an import, delete its rows. What cannot be undone: merging or deleting a category, and "Start fresh". Deleted transactions come back only when you import the same file again, or with bank sync.',
}

/**
 * `wordsSource` gives the pattern as text, so that the Japanese word can stand outside it as an
 * alternative of its own. The flags have to be given by hand here: `i` ignores case, and without
 * `u` the `\p{L}` would not stand for a letter.
 */
export const language: HelpEntry = {
  examples: ['How do I make it speak my own tongue?', 'Can it talk to me in my mother tongue?'],
  // Beside 日本語 there need be no blank.
  test: new RegExp(
    `日本語|${wordsSource('languages?|japanese|in english|translat(e|ed|ion)|locali[sz]\\p{L}*')}`,
    'iu',
  ),
  answer:
    'In Settings, under "General", "Language" changes the screens, the buttons and the names of the categories: there are English and Japanese. The chat understands and answers English only.',
}

/**
 * The `\s?` takes "chat box" and "chatbox" alike. The keys named here are told again in
 * `hideSidebar`, `hideChat` and `usingChat`, so a changed key has to be changed there as well.
 */
export const shortcuts: HelpEntry = {
  examples: ['What can I press to be faster?', 'How do I use this with just the keys?'],
  test: words(
    'shortcuts?|hotkeys?|key (combo|combination|binding)s?',
    '(jump|get|go|switch) (to|into) (the)? (question|chat|ask|search)\\s?(box|field|bar|rail)',
    'without (the|a) mouse',
  ),
  answer:
    'From anywhere, / or Ctrl+K leads to the chat, and Ctrl+B hides or shows the sidebar. In the list on Transactions, Space ticks a row and Return opens it.',
}

/**
 * Needed before and after the verb in `hideSidebar`. The optional blank takes "sidebar" and "side
 * bar".
 */
const sidebar = '(side ?bar|side ?panel|left panel|navigation)'

/**
 * One pattern has the verb first, "hide the sidebar", the other has it last, "the sidebar is
 * gone". Opening words are listed beside closing ones because the answer tells both ways. The
 * examples say "menu", "strip" or "panel", which the test does not match.
 */
export const hideSidebar: HelpEntry = {
  examples: [
    'How do I make the side part smaller?',
    'How do I get the panel out of the way?',
    'Where did the menu on the left go?',
    'How do I make more room on my screen?',
    'Can the strip on the left go away?',
  ],
  test: words(
    `(collapse|hide|shrink|minimi[sz]e|close|show|open|expand|widen|restore|fold|tuck|toggle) .* ${sidebar}`,
    `${sidebar} .* (collapsed?|hide|hidden|tucked|folded|away|back|smaller|gone|off|out of (the|my) way|toggle)`,
  ),
  answer:
    'At the top of the sidebar, beside the name, is a button that hides it: "Hide sidebar". "Show sidebar", at the top left of the page, brings it back, and Ctrl+B does both. It has only one width.',
}

/**
 * Brackets are needed here for the same reason as in `sidebar`: the string is pasted beside other
 * words.
 */
const chat = '(chat|assistant|ask orvel)'

export const hideChat: HelpEntry = {
  examples: ['How do I get rid of the conversation on the right?', 'How can I put this conversation away?'],
  test: words(
    `(close|hide|dismiss|get rid of|minimi[sz]e|shrink|collapse|remove|turn off|open|show|bring back|widen|fold|tuck|toggle) .* ${chat}`,
    `${chat} .* (close|hide|away|off|back|bigger|wider|gone|out of (the|my) way|toggle)`,
  ),
  answer:
    'At the top right of the chat is an arrow that folds it away: "Hide the chat". The strip that stays at the edge opens it again, and so does / or Ctrl+K. It has only one width.',
}

export const offline: HelpEntry = {
  examples: ['Does it need the web?', 'Do I need to be connected to use this?'],
  test: words(
    'offline',
    '(without|no) (the|an?)? (internet|wi-?fi|connection|network|being online)',
    'on a plane|airplane mode',
  ),
  answer:
    'Orvel Local works without the internet: your ledger is on this machine, and every answer is worked out here. Only bank sync, the check for a newer version and the models that the first start downloads need a connection.',
}

/**
 * Any mention of settings matches. What can be set there has fuller answers in `language`,
 * `currency` and `updates`, and a setting that moves has to be changed in those as well.
 */
export const settings: HelpEntry = {
  examples: ['Where do I adjust how the app behaves?', 'How do I set this up the way I like?'],
  test: words('settings?|preferences|options|configuration'),
  answer:
    '"Settings" is at the bottom of the sidebar, beside your currency. "General" has "Country and currency" and "Language", and "About" has the version and its updates.',
}

/**
 * A "problem" or "bug" alone does not match; it needs a verb of telling before it, as in "report a
 * bug". Likewise "suggest" needs a feature, a change or an idea after it, so that "suggest a
 * budget" stays a question on planning.
 */
export const feedback: HelpEntry = {
  examples: [
    'Where can I complain about the app?',
    'How can I tell the makers something?',
    'Can I ask for something that the app does not have?',
    'How do I get in touch with the people who make this?',
  ],
  test: words(
    'feedback|who do (i|we) (tell|ask|contact|talk to)',
    '(something|it|the app|orvel) (breaks|broke|is broken|crashes|crashed|goes wrong|went wrong|stops working)',
    '(report|tell (you|orvel|someone)|flag|mention|send you|let you know) .* (bug|problem|issue|glitch|crash|error|idea)s?',
    'contact (you|orvel|support|the (makers?|developers?|team))',
    // "Can you suggest a budget?" asks for one.
    '(make|send|have|leave) (an?|my)? suggestions?',
    'suggest (an?|some)? (new)? (features?|changes?|improvements?|ideas?|something)',
  ),
  answer:
    '"Send feedback", at the bottom of the sidebar, opens a draft in your own mail program. Choose "Something is wrong", "An idea" or "Something else" and write it down; nothing is sent until you send it.',
}

/**
 * `saving` looks for these before and after its own verbs, so the forms are listed once for both
 * orders.
 */
const closed = '(close|closed|closing|quit|quitting|exit|shut|shutting|turn off|switch off|restart)'

export const saving: HelpEntry = {
  examples: ['Do I have to save before I go?', 'Will it all still be there tomorrow?'],
  test: words(
    `(saved?|kept|lost|lose|happens?|gone|there) .* ${closed}`,
    `${closed} .* (saved?|kept|lost|lose|gone)`,
    '(do|must|should|need) (i|we)? (have to|need to)? save (it|this|my (work|changes|data))?(?=\\s*[?.!]*$)',
  ),
  except: words('account|card|loan|bank'),
  answer:
    'Everything is saved on this machine as you go. Close the window whenever you like: the next time all is as you left it, the chat too.',
}

/**
 * "Can it import a PDF?" matches "pdf", but "import" in `except` leaves it to `importFile`, which
 * does read such files. The lookahead after "report" passes "a monthly report" and stops "report a
 * bug", which `feedback` takes.
 */
export const printing: HelpEntry = {
  examples: ['Can I have a summary to hand to somebody?', 'Can I have this as a document?'],
  test: words(
    // "Report a problem" is another matter.
    'print|pdf|reports?(?!\\s+(an?|the|this|it|something|bugs?|problems?))',
    '(get|make|create|generate|monthly|yearly|annual) (an?|the|my)? statements?',
  ),
  except: words('import|upload|load|drop|read|open|support|accept|credit reports?'),
  answer:
    'Orvel does not print, and it makes no PDF. "Data & export", at the bottom of the sidebar, saves every transaction in a CSV file, which any spreadsheet program can open and print.',
}

export const currency: HelpEntry = {
  examples: [
    'How do I switch to euros?',
    'One of my accounts is in yen, does that work?',
    'Does it convert foreign money?',
    'Where do I say that I have moved abroad?',
    'Can I see this in pounds?',
    'How do I get the pound sign?',
  ],
  test: words('currency|currencies|country'),
  answer:
    'In Settings, under "General", "Country and currency" sets the currency of your ledger. An account can have its own: the import asks when a file is in another one. Amounts are never converted, and no total adds two currencies.',
}

/**
 * "Dark" and "night" need "mode" or "theme" after them, so a purchase of dark chocolate does not
 * match.
 */
export const appearance: HelpEntry = {
  test: words('(dark|night) (mode|theme)|theme|appearance|colou?r scheme'),
  answer: 'Orvel Local has one appearance, the light one. There is no dark mode setting.',
}

/**
 * "Windows" needs a word such as "on", "for" or "use" before it, so "What did the windows cost?"
 * stays a question on spending. The lookahead does the same for "How much is my phone bill?".
 */
export const otherMachines: HelpEntry = {
  test: words(
    '(on|for|with|use|an?) (windows|mac|macos|pc|tablet)|linux|android|iphone|ipad|intel mac',
    'my phone (?!bill|plan|contract|payment)|on (my|an?|the) phone|(phone|mobile) (app|version)',
  ),
  answer: 'Orvel Local runs on Linux today. There is no phone version.',
}

/**
 * The lookahead is nested: "update my plan" is stopped because "my" is followed by something other
 * than the program, while "update the app" passes because the inner list names "app". A new word
 * for the program has to go into that inner list.
 */
export const updates: HelpEntry = {
  examples: [
    'How do I get the newest one?',
    'Do I have the latest release?',
    'Can I stop it from getting new releases?',
    'How can I see if mine is old?',
    'How old is my copy?',
  ],
  test: words(
    '(turn off|switch off|disable|stop|opt out of) .* updat\\p{L}*',
    // "How do I update my plan?" is about the plan.
    'updates?(?!\\s+(my|an?|this|the|each|all)\\s+(?!app|software|program|version))',
    '(new|newer|newest|latest|what|which|this|my) version|upgrade',
  ),
  answer:
    'In Settings, "About" tells which version you have, and "Check now" asks for a newer one. While "Keep Orvel Local up to date" is ticked there, Orvel finds and downloads it by itself; untick it, and Orvel no longer asks. It is installed when you press "Restart to apply".',
}

export const usingChat: HelpEntry = {
  examples: [
    'What sort of things can I type here?',
    'How do I ask you something?',
    'What can I write in this box?',
  ],
  test: words(
    '(use|ask|talk to|chat with) (the|this)? (chat|assistant|orvel|ai)',
    'how does (the|this)? chat',
  ),
  // "Do you use AI?" asks what is behind it.
  except: words('(do|does|did) (you|it|orvel|this|the) (app )?use'),
  answer:
    'Type your question in the box below the chat; / from anywhere leads there. Ask about your own money, by month, category or shop: "How much did I spend on groceries last month?" Then ask on, with "and by merchant?" or "why?".',
}

export const helpPages: HelpEntry = {
  test: words(
    'manual|documentation|docs|help pages?|tutorial|user guide',
    "(where('s| is)|open|show|find|is there) (me)? (the|any|some)? help",
  ),
  except: words('manual (entry|transaction)s?'),
  answer: '"Help", in the sidebar, opens the pages on this version. They are on this machine, too.',
}

export const ownPassword: HelpEntry = {
  test: words(
    '(set|add|use|have|change|need|forgot|put|lock) (an?|the|my|it|this|orvel|with)* (password|passcode|pin|lock)',
    '(lock|password.?protect) (the|this|my)? (app|orvel|ledger|data|file)',
  ),
  except: words('bank|card'),
  answer:
    'Orvel has no password. Whoever can open your files can read your ledger, so lock your screen when you leave.',
}
