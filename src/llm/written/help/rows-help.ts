/*
 * Answers how transactions get in and out of the ledger, and how to hide, restore, delete, split
 * or annotate them. Where the truth depends on a linked bank, `answer` has a `local` and a
 * `connected` text instead of one string, and both have to be kept up. Neighbouring subjects share
 * words, so `except` lists what an entry leaves to another one. Several answers tell of the same
 * facts, such as what a second import does, and have to agree.
 */
import { words } from '../../reader/wording.ts'
import type { HelpEntry } from '../help-entries.ts'

// Transactions: how they come in and go out, and what can be done to them.

export const connectBank: HelpEntry = {
  test: words(
    '(sync|connect|link|hook up|attach) .* (bank|account|card|plaid)s?',
    '(disconnect|unlink) .* (bank|account|card)s?',
    'works? with (my|our|the|any|all|every|which|what)? (\\S+ )?banks?|(which|what) banks (are|do|does|can|work)',
    '(talk to|reach|pull from) (my|the|your|an?)? (banks?|plaid)|bank sync|bank directly',
    'banks? .* (updated?|sync(ed)?|refresh(ed)?|up to date)',
    '(green|amber|orange|yellow|red|grey|gray) (dot|light|point|circle)|(dot|light|point) .* (bank|sidebar|corner|bottom)',
  ),
  answer: {
    local:
      'No bank is connected, as the grey dot at the bottom of the sidebar tells. Press "No bank connected" there and choose "Connect a bank": that works with banks in the United States only. For any other one, press "Import" at the top and give it the file that your bank lets you download.',
    connected:
      'At the bottom of the sidebar, press your bank: it tells when new transactions came last, which they do by themselves. Its dot turns amber when the bank wants you to sign in again. "Add a bank" links another one, in the United States only, and "Disconnect" ends a link.',
  },
}

/**
 * Pasted into the patterns of `deleteRows`. The brackets keep the alternatives together there;
 * without them, each "|" would cut the surrounding pattern in two.
 */
const row = '(transaction|row|charge|purchase)s?'

export const bringBack: HelpEntry = {
  examples: [
    'Where is the purchase that I put out of sight?',
    'How do I make one count again that I left aside?',
    'Where do I find a purchase that I no longer see?',
    'Where is the purchase that I took away?',
    'How do I make it count again?',
  ],
  test: words(
    'undo (an?|the)? (hide|hiding)|un-?hide',
    `restore (an?|the)? (hidden|transaction|row)|bring back (an?|the)? (hidden)? (transaction|row)`,
    '(bring|get|put) .* back .* (hid|hidden)|(bring|get|put) .* (hid|hidden) .* back',
    '(hid|hidden) .* (back|restore|return)',
    // "How do I get back to May?" is about the month.
    "(put|bring|get) (it|an? charge|an? transaction|them)? back(?! to)|once (it's|it is) gone",
    'what i hid .* (back|where|went|gone)',
    '(charges|rows|transactions|ones|things) (i|we) hid .* (back|where|went|gone|see|find)',
    'where (did|do|are) .* (hid|hidden)',
  ),
  // That is not hidden, but gone.
  except: words('delet(e|ed|ing)|merg(e|ed|ing)|by (mistake|accident)'),
  answer:
    'On Transactions, open "Hidden", tick the row and choose "Restore": it counts again at once. Right after you hide rows, "Undo" below the list does the same.',
}

export const deleteRows: HelpEntry = {
  examples: [
    'How do I throw away a single purchase?',
    'Can I take a wrong line out of the list?',
    'There is one that is not mine, how do I throw it out?',
  ],
  test: words(
    `(delete|deleting|deletion|erase|erasing|purge|clear|remove (\\S+)? (for good|permanently)|permanently remove|get rid of) .* (${row}|payments?|entries)`,
    `${row} .* (deleted?|for good|permanently)`,
    `delete (it|them|this|these)|deleted ${row}`,
    'hid(e|ing) .* delet(e|ing)|delet(e|ing) .* hid(e|ing)',
  ),
  except: words('without'),
  answer: {
    local:
      'On Transactions, tick the rows and choose "Delete", then "Delete for good". That cannot be undone, though importing the same file again brings them back. To keep a row and only leave it out of the totals, choose "Hide".',
    connected:
      'On Transactions, tick the rows and choose "Delete", then "Delete for good". That cannot be undone, though bank sync or the same file can bring them back. To keep a row and only leave it out of the totals, choose "Hide".',
  },
}

/**
 * The bare word "hide" is enough here, so a question on hiding the sidebar or the chat passes this
 * test besides that of its own entry. "Leave this out of my totals" gets here without that word,
 * because a row that counts in no total is what hiding gives.
 */
export const hideRows: HelpEntry = {
  examples: [
    'Can it ignore a purchase?',
    'How do I make a purchase not count?',
    'My employer pays for this, can I leave it out?',
  ],
  test: words(
    'hide|hiding|hidden|i hid|disappear',
    '(leave|keep|take|remove|drop|exclude) .* (out of|from|off) (my|the)? totals?|out of (my|the)? totals?',
    'not (be)? counted|stop counting',
  ),
  answer:
    'On Transactions, tick the row and choose "Hide": it stays in the ledger and counts in no total. "Hidden" lists such rows, and "Restore" brings them back.',
}

/**
 * `\p{L}*` takes any ending of "categor", and works only in a pattern compiled with the `u` flag.
 * "Does a split count twice?" matches "split" but is stopped by "twice". The parts must make up
 * the whole: a charge of 60 can become 45 and 15, but not 45 and 10.
 */
export const splitCharge: HelpEntry = {
  examples: [
    'I bought food and clothes in one go, how do I enter that?',
    'Half of this receipt was for the garden, how do I say so?',
    'This was part gift part food, how do I enter it?',
  ],
  test: words(
    'split|divide',
    '(across|between|over|in) (two|2|several|multiple|more than one) (categor\\p{L}*|places|buckets)',
    'belongs? (in|to) (two|2|both)',
    '(counts?|counted|goe?s?|entered|treated) as (two|2)',
    'one (charge|payment|transaction|row) (as|into) (two|2)',
  ),
  // That is asked of how it counts.
  except: words(
    'with (my|our|an?|friends?|someone|others)|twice|doubled?|both halves|counts? (it|them|an? (split|charge))? both',
  ),
  answer:
    'On Transactions, tick the row, choose "Split" and give each part its category and its amount. The parts have to add up to the whole. To undo it, open a part with "Edit" and choose "Unsplit".',
}

/**
 * Up to three words may stand between the verb and the cash, as in "bought two old chairs with
 * cash". The limit keeps a "paid" early in a long question from being tied to a "cash" at its end.
 */
export const addRow: HelpEntry = {
  examples: [
    'I paid with coins, how do I put that in?',
    'How do I write down something I bought at the market?',
  ],
  test: words(
    'add (an?|my)? (transaction|purchase|expense|payment|cash|row|entry)',
    'enter (an?)? (transaction|purchase|expense|cash)|record (an?)? (cash|purchase|expense)',
    '(paid|pay|bought) (\\S+ ){0,3}(in|with)? cash|cash purchase|by hand|manually',
    '(put in|type in|key in|log|write down) (an?|my)? (purchase|transaction|expense|charge)',
  ),
  answer:
    'On Transactions, press "Add". That is for cash, or for what a file from your bank has missed, and it counts like any other row.',
}

/**
 * The star after `(my|the|all)` lets several of them follow each other, as in "save all my data".
 * The answer has to say what the file lacks, because people also ask this before they move to
 * another computer, and `startFresh` points to the same file before it deletes everything.
 */
export const exportData: HelpEntry = {
  examples: [
    'Can I open this in Excel?',
    'How do I save a copy of everything?',
    'What if I want to use another program one day?',
    'How do I put this into a spreadsheet?',
    'How can I get all this onto my other laptop?',
  ],
  test: words(
    'export|(download|save) (my|the|all)* (data|transactions)|back ?up',
    '(get|take|move|copy) (my|the)? (data|transactions|ledger|numbers) (out|off|away|elsewhere|with me)|my data out',
    'if i (leave|quit|stop using|switch|move on)|(lose|lost|break|replace) my (laptop|computer|machine|pc)',
    'my numbers .* (leave|keep|take|go)',
  ),
  answer:
    '"Data & export", at the bottom of the sidebar, saves every transaction in a CSV file, hidden ones included. Importing that file brings them back; your plans, rules, goals and balances are not in it.',
}

/**
 * "Import", "csv" or "upload" is enough alone; the commoner verbs such as "get" and "put" need a
 * file, a statement or the data beside them. A file of 40 rows, 35 of them known, adds 5. A
 * deleted row is no longer known, which is why `deleteRows` says that the same file brings it
 * back.
 */
export const importFile: HelpEntry = {
  examples: [
    'How do my purchases come into this?',
    'How does my stuff from the bank come in?',
    'I got something from my bank, what do I do with it?',
  ],
  test: words(
    'import|csv|upload',
    "(bank|bank's) (export|file|statement|download)s?",
    "(load|bring|pull|get|put) (my|in|the|an?)* (bank|bank's)? (file|statement|export)",
    '(load|bring|pull|get|put) (in (my|the)? (transactions|data)|(my|the)? (transactions|data) (in|into|here))',
    'different columns|columns? .* (bank|file|csv|export)',
    '(read|open|support|accept|take|handle|understand)s? .* (excel|pdf|ofx|qif|mt940|spreadsheet|workbook|statement|file|format)s?',
  ),
  answer:
    'Press "Import" at the top and drop the file from your bank there, or press "Choose a file": CSV, Excel, OFX, QIF, MT940 or PDF. Orvel shows what it read before anything is written, and a file that comes twice adds only what is new.',
}

export const rowNotes: HelpEntry = {
  test: words(
    '(add|write|put|leave|make|keep|attach|save|store|upload|scan) (an?|the|my|some)? (note|comment|memo|receipt|photo|picture|attachment|invoice)s?',
  ),
  except: words('split'),
  answer:
    'A transaction can have a note, but no receipt, picture or other file. On Transactions, open the row with "Edit" and write it under "Note".',
}
