/*
 * Questions about categories, and about the rules that assign them, are matched here to directions
 * for the Categories and Transactions screens. The vocabulary overlaps heavily, so the right
 * answer depends on two things: the order in `helpEntries`, which differs from the order of
 * declaration here, and the `except` patterns, which pass a question on to a later entry. Narrow
 * subjects, such as which rule acted on a row, are tried before the general entry on rules. Before
 * widening a test, check which later entries would lose questions to it.
 */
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

/**
 * Found by wording alone, as it has no examples. The answer separates one row from all rows of a
 * merchant, which take a rule. "Can a rule rename a merchant?" therefore belongs here, and gets
 * here because `rules` is tried later.
 */
export const renameMerchant: HelpEntry = {
  test: words(
    'renam(e|ing) .* (merchant|payee|charge|transaction|shop|store)s?',
    '(merchant|payee)s? .* (renam\\p{L}*|(new|nicer|different|another) name)',
  ),
  answer:
    'On Transactions, open the row with "Edit" and type the new name under "Merchant". To change it in all rows of that merchant, go to Categories, open "Rules", choose "New rule" and fill in "And rename it to".',
}

/**
 * The lookahead leaves "Which rule wins?" to `rulesInOrder`, which lists that phrase. `except`
 * does the same for "Why is it that my rule for rent does not change?": it fits "why … rule" here,
 * but the explanation of how rules change is in the other entry.
 */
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

export const categoryOfCharge: HelpEntry = {
  examples: [
    'It put a restaurant under clothes, how do I fix that?',
    'My gym is under groceries, how can I correct it?',
    'This was food and not clothes, how do I tell it?',
  ],
  test: words(
    `categori[sz](e|ing|ation)|recategori[sz]\\p{L}*`,
    '(change|set|fix|correct|assign|pick|choose|move|file|put|place|sort|tag|label) .* (category|categories|bucket)',
    '(tag|label|classify) (my|the|these|all)* (transactions?|purchases?|charges?|spending)',
    '(category|bucket) .* (change|set|fix|correct|assign|wrong|move)',
    'wrong (category|bucket|place|group|spot)',
    '(always|every time|from now on|automatically) .* (put|file|sort|move|place|go|goes|count)',
    '(put|file|sort|move|place) .* (always|every time|from now on|automatically)',
  ),
  // That asks who does it.
  except: words('ai|gpt|machine learning'),
  answer:
    'On Transactions, press the category in the row and pick another one. To have everything from that merchant follow, open the row with "Edit", pick it there and tick "Remember this for …".',
}

/**
 * If two rules fit a transaction, the upper one decides. For a learned rule, the last three
 * choices Food, Travel, Food agree twice and can change it; Food, Travel, Clothes do not, and it
 * stays as it was.
 */
export const rulesInOrder: HelpEntry = {
  test: words(
    '(learned|learnt|automatic) .* rules?',
    "rules? .* (didn't|did not|doesn't|does not|won't|will not) (change|update|switch|move)",
    'two rules|rules? .* (conflict|clash|disagree|overlap)\\p{L}*|which rule wins',
    '(undo|delete|remove|turn off|switch off|edit|change|stop|disable|get rid of) (an?|the|my|that|this|one)? (\\S+ )?rules?',
  ),
  answer:
    'On Categories, "Rules" lists them in the order in which they are tried, and the first that fits a transaction decides. Each has "Edit", "Turn off" and "Delete". One that is marked "learned" changes by itself, but only when two of your last three choices for that merchant agree.',
}

/**
 * The bare word "rule" is enough, so this has to come after `whichRule` and `rulesInOrder`, or it
 * would take their questions. In "the 50/30/20 rule" it is the part "20 rule" that `except`
 * catches. A new rule compares the start of the name: "Corner" fits "Corner Bakery", but not "The
 * Corner".
 */
export const rules: HelpEntry = {
  examples: [
    'How do I teach it where a shop belongs?',
    'Can it learn that this shop is always food?',
    'Can I have everything from one shop land in the same place?',
    'How do I make it sort by itself?',
    'Where do I see what it has learned?',
    'How do I make it forget what it learned?',
    'Does it learn from me?',
  ],
  test: words('rules?|auto[\\s-]?categori[sz]\\p{L}*'),
  // "The 50/30/20 rule" and "a rule of thumb" are no rules of the ledger.
  except: words('\\d+%? rules?|rules? of'),
  answer:
    'On Categories, open "Rules" and choose "New rule": type how the name of the merchant starts, and pick the category. The sheet shows how many past transactions it matches, and every new one is filed as it comes in.',
}
