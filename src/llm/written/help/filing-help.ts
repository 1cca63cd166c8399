import { words } from '../../reader/wording.ts'
import type { HelpEntry } from '../help-entries.ts'

// Categories, and the rules that fill them.

const category = 'categor\\p{L}*'

export const mergeCategories: HelpEntry = {
  examples: ['Can takeaway and restaurants be one group?', 'How do I put takeaway and restaurants together?'],
  test: words(
    'merge|combine',
    `(join|fold) .* ${category}|duplicate ${category}`,
    '(two|2) categories (into one|are (really|actually)? (one|the same))',
    'categories .* (really|actually) (one|the same)',
  ),
  except: words('accounts?'),
  answer:
    'On Categories, select the one that is to go, open "More options" and choose the other one under "Merge into another category". Its transactions and rules move there.',
}

export const renameCategory: HelpEntry = {
  examples: ['Can I call groceries something else?', 'Can I use another word for groceries?'],
  test: words(
    `renam(e|ing) .* ${category}|${category} .* (rename|renaming|(new|other|different)? name)`,
    `(add|create|make|set up) (an?|my)? (new|own)? (sub)?${category}|(colou?r|group) (of|for) (an?|the|my)? ${category}`,
    `move (an?|the|my|this)? ${category}`,
    `change (an?|the)? ${category} name|(new|other|different|change the)? name (of|for) (an?|the|my)? ${category}|call (an?|the)? ${category} something else`,
  ),
  answer:
    'On Categories, select the category: its "Name", "Colour" and "Group" stand beside the list, and "Save changes" keeps what you change. Only the built-in ones keep their names. For one of your own, open a group and choose "Add a subcategory".',
}

export const removeCategory: HelpEntry = {
  examples: [
    'Can I take out a group that I do not want?',
    'The list of kinds is too long, can I make it shorter?',
  ],
  test: words(
    // "Remove a charge from a category" is about the charge.
    `(delete|remove|get rid of|drop) (?!.* (from|in|under) ) .* ${category}`,
    `(never use|don't need|do not need|stop using|no longer need) (this|that|an?|the|some|one)? ${category}`,
    `unused ${category}|${category} i (never|don't|do not) (use|need)`,
  ),
  answer:
    'On Categories, select the category and open "More options". "Delete" removes it, once you have said where its transactions go. "Archive it." leaves it on old transactions and takes it out of the lists to choose from.',
}

export const needsReview: HelpEntry = {
  examples: [
    'Which purchases do I still have to sort?',
    'Which purchases could it not sort?',
    'Where are the ones it could not sort?',
  ],
  test: words(
    'review(ed)?|flag(ged)?|needs? (an?|my)? (look|attention)',
    '(mark|tick|set) .* (as)? (checked|verified|done|cleared|looked at)',
    "(wasn't|weren't|not|isn't|aren't) sure (about|of)|unsure",
    'numbers? (\\d+)? (next to|beside|behind|by|at|after) (the word)? \\S?transactions',
  ),
  except: words('(bug|problem|issue|glitch|error)s?'),
  answer:
    'On Transactions, "Needs review" lists the rows that Orvel could not place; until you do, they count under Other. Pick a category for a row, and it leaves the list. "Clear the flags without categorising" empties it at once.',
}

export const alwaysFile: HelpEntry = {
  test: words(
    '(always|every (future|new)? (charge|transaction|purchase|time)|from now on|going forward|in future) .* (put|file|sort|move|place|categori[sz]e|counts? as|land|go|goes|end up|treated as)',
    // Files and updates can come automatically, too.
    `automatic(ally)? .* (put|file|sort|move|place|${category})`,
    `(put|file|filed|sort|sorted|move|place|${category}) .* automatic(ally)?`,
    `(remember|every time) .* ${category}`,
    '(put|file|sort|move|place|make) .* (always|every time|each time|from now on|in future)',
    'stop (putting|filing|sorting|moving|placing) .* (in|under|into)',
  ),
  answer:
    'On Transactions, open a row of that merchant with "Edit", pick the category and tick "Remember this for …". All its new transactions then go there, and before you save, the sheet shows what changes in the past ones.',
}

export const renameMerchant: HelpEntry = {
  test: words(
    'renam(e|ing) .* (merchant|payee|charge|transaction|shop|store)s?',
    '(merchant|payee)s? .* (renam\\p{L}*|(new|nicer|different|another) name)',
  ),
  answer:
    'On Transactions, open the row with "Edit" and type the new name under "Merchant". To change it in all rows of that merchant, go to Categories, open "Rules", choose "New rule" and fill in "And rename it to".',
}

export const whichRule: HelpEntry = {
  test: words(
    '(which|what) rule(?! wins)|set by (an?|the)? rule|why .* rules?',
    'rules? .* (did|made|put|filed|changed|moved|renamed) .* (this|it|that)',
  ),
  // That asks what makes a rule change.
  except: words('(learned|learnt|automatic) .* rules?|rules? .* (change|update|switch)'),
  answer:
    'On Transactions, open the row with "Edit": below the statement line stands which rule set its category or its name, with "Edit rule" beside it.',
}

export const ruleForStart: HelpEntry = {
  test: words(
    '(all|every|any) (name|merchant|charge|transaction)s? (starting|that start|beginning|that begin)',
    '(starts?|starting|begins?) with .* rules?|rules? .* (starts?|starting|begins?) with',
  ),
  answer:
    'On Categories, open "Rules", choose "New rule" and type the first words under "When the merchant starts with". The rule takes every name that begins with these whole words, in capitals or not.',
}

export const learnedRules: HelpEntry = {
  test: words(
    '(learned|learnt|automatic|auto) .* rules? .* (changes?|changed|updates?|switch|move|wrong)',
    "rules? .* (didn't|did not|doesn't|does not|won't|will not) (change|update|switch|move)",
  ),
  answer:
    'On Categories, "Rules" lists them all, and "Edit" beside one changes it. A rule that is marked "learned" changes by itself only when two of your last three choices for that merchant agree; one that you saved never does.',
}

export const rulesDisagree: HelpEntry = {
  test: words('two rules|rules? .* (conflict|clash|disagree|overlap)\\p{L}*|which rule wins'),
  answer:
    'On Categories, "Rules" lists them in the order in which they are tried, and the first that fits a transaction decides. When a new one disagrees with another, it says so before you save: choose "Keep both (this one wins)" or "Replace".',
}

export const categoryOfCharge: HelpEntry = {
  examples: [
    'It put a restaurant under clothes, how do I fix that?',
    'This was food and not clothes, how do I tell it?',
    'My gym is under groceries, how can I correct it?',
  ],
  test: words(
    `categori[sz](e|ing|ation)|recategori[sz]\\p{L}*`,
    '(change|set|fix|correct|assign|pick|choose|move|file|put|place|sort|tag|label) .* (category|categories|bucket)',
    '(tag|label|classify) (my|the|these|all)* (transactions?|purchases?|charges?|spending)',
    '(category|bucket) .* (change|set|fix|correct|assign|wrong|move)',
    'wrong (category|bucket|place|group|spot)',
    '(put|file|place|sort) .* (it|an? (charge|transaction|row|purchase)|this) .* (in|under|into) (an?|the|a different|its)? (right|proper|correct|other)? (category|bucket|group|place)',
  ),
  // That asks who does it.
  except: words('ai|gpt|machine learning'),
  answer:
    'On Transactions, press the category in the row and pick another one. To have everything from that merchant follow, open the row with "Edit", pick it there and tick "Remember this for …".',
}

export const changeRule: HelpEntry = {
  test: words(
    '(undo|delete|remove|turn off|switch off|edit|change|stop|disable|get rid of) (an?|the|my|that|this|one)? (\\S+ )?rules?',
  ),
  answer:
    'On Categories, under "Rules", each rule has "Edit", "Turn off" and "Delete". What it has filed already stays there until you pick another category for it.',
}

export const rules: HelpEntry = {
  examples: [
    'How do I teach it where a shop belongs?',
    'Can it do the sorting by itself?',
    'How do I make it remember where this shop goes?',
    'Can it learn that this shop is always food?',
    'Where do I see what it has learned?',
    'How do I make it forget what it learned?',
    'Can I have everything from one shop land in the same place?',
    'Does it learn from me?',
    'How do I make it sort by itself?',
  ],
  test: words('rules?|auto[\\s-]?categori[sz]\\p{L}*'),
  // "The 50/30/20 rule" and "a rule of thumb" are no rules of the ledger.
  except: words('\\d+%? rules?|rules? of'),
  answer:
    'On Categories, open "Rules" and choose "New rule": type how the name of the merchant starts, and pick the category. The sheet shows how many past transactions it matches, and every new one is filed as it comes in.',
}
