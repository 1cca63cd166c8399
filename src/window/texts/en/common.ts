/**
 * Holds the English wording that several parts of the window share, as nested plain objects with
 * no logic of their own. Names in braces are slots that the calling code fills by the same name,
 * so a slot renamed here has to be renamed there too. `dateSpanLabel`, for one, passes `from`,
 * `fromYear`, `to` and `toYear` to `rangeCrossYear`: 2025-12-30 to 2026-01-02 reads "Dec 30, 2025
 * – Jan 2, 2026". Pairs of `one` and `many` are plural forms chosen by a count, and keep both keys
 * even where the words are equal, as in "{n} min ago".
 */
export const common = {
  /** Between the items of a list. */
  comma: ', ',
  crash: {
    title: 'Something went wrong in this window.',
    body: 'Your data is safe. Reload the window to go on.',
    reload: 'Reload',
  },
  leftOut: {
    line: {
      one: '{n} transaction in {currency} ({money}) is not in these figures.',
      many: '{n} transactions in {currency} ({money}) are not in these figures.',
    },
    out: '{money} out',
    in: '{money} in',
    why: 'Orvel does not add two currencies together.',
  },
  dropdown: {
    filter: 'Type to filter',
    filterAria: 'Filter {what}',
    empty: 'Nothing matches.',
  },
  // Of a sheet that is about to close
  unsaved: {
    question: 'What you typed here is not saved.',
    keep: 'Keep writing',
    drop: 'Discard it',
  },
  colorPicker: {
    label: 'Colour',
    hex: 'Hex',
  },
  datePicker: {
    monthYear: '{month} {year}',
    fullDay: '{day}, {year}',
    prevMonth: 'Previous month',
    nextMonth: 'Next month',
    clear: 'Clear',
    today: 'Today',
  },
  sync: {
    bankSync: 'Bank sync',
    banksConnected: {
      one: '{n} bank connected',
      many: '{n} banks connected',
    },
    noBank: 'No bank connected',
    updated: 'updated {when}',
    stalled: 'no updates · last {when}',
    someStalled: {
      one: 'no updates from {n} bank',
      many: 'no updates from {n} banks',
    },
    nothingYet: 'nothing fetched yet',
    bankStalled:
      'New transactions from {bank} cannot be fetched at the moment. Last update: {when}. Orvel Local keeps trying.',
    bankNothingYet: 'No transactions from {bank} could be fetched yet. Orvel Local keeps trying.',
    nothingLeaves: 'Nothing leaves here',
    usOnly: 'US banks only',
    signInAgainShort: 'Sign in again needed',
    signInAgain: '{bank} needs you to sign in again. No new transactions arrive from it until then.',
    signInAgainAction: 'Sign in again',
    endedShort: 'Connection ended',
    ended:
      'The connection to {bank} has ended, so no new transactions arrive from it. Disconnect it, then connect it again.',
    signedInAgainPulled: '{bank} signed in again, {n} pulled',
    signedInAgainPending: '{bank} signed in again, transactions not fetched yet',
    stillNeedsSignIn:
      'Plaid still cannot use the sign-in for {bank}. Try again, or send feedback if it keeps happening.',
    reauthClosed: '{bank} was not signed in again. Nothing changed.',
    reauthFailed:
      '{bank} could not be signed in again (Plaid said {code}). Nothing changed. Try again, or send feedback if it keeps happening.',
    accounts: {
      one: '{n} account · {when}',
      many: '{n} accounts · {when}',
    },
    preparing: 'preparing',
    disconnect: 'Disconnect',
    disconnecting: 'Disconnecting…',
    connectedTwice:
      '{bank} is connected twice. If both are the same login, disconnect one: each uses one of your connections, and the same transactions can arrive twice.',
    unrecorded:
      '{bank} is connected on the sync server but not to this ledger. It uses one of your connections and brings nothing here. Disconnect it, then connect it again if you want it.',
    disconnectQuestion:
      'Disconnect {bank}? Plaid forgets it and Orvel’s server drops the token. Booked transactions stay in your ledger. Pending ones leave the totals and are marked “dropped by bank”, since nothing more is heard of them.',
    keep: 'Keep',
    theBank: 'The bank',
    disconnected:
      '{bank} is disconnected. Booked transactions stay in your ledger; any that were pending have left the totals.',
    addBank: 'Add a bank',
    connectBank: 'Connect a bank',
    cancel: 'Cancel',
    connectedPending: '{bank} connected, transactions not fetched yet',
    connectedPulled: '{bank} connected, {n} pulled',
    timeout: 'Plaid was left open too long. Try again when you are ready.',
    closedEarly: 'Closed before a bank was chosen.',
    thisBank: 'This bank',
    notApproved:
      '{bank} is still waiting for approval at Plaid, so it cannot be connected yet. Nothing was connected. Try again in a few days.',
    alreadyConnected: '{bank} is already connected. Nothing new was added.',
    bankDown: '{bank} is not answering Plaid right now. Nothing was connected. Try again later.',
    couldNotConnect:
      '{bank} could not be connected (Plaid said {code}). Nothing was connected. Try again, or send feedback if it keeps happening.',
    fineConnected:
      'New transactions arrive on their own through Plaid and Orvel’s server, which keeps only the token.',
    fineLocal:
      'With a bank connected, new transactions arrive on their own through Plaid; the server keeps only the connection token.',
    fineOutsideConnected:
      'Bank sync is for US banks only for now; this ledger is kept in {currency}, so no more banks can be added.',
    fineOutsideLocal:
      'Bank sync is for US banks only for now. This ledger is kept in {currency}, so Plaid stays off; import a CSV instead.',
    localNoBank:
      'Everything runs on this machine: the models, your ledger and every answer. No bank is connected, so nothing is pulled and Orvel’s server holds no bank token for you.',
    ago: {
      never: 'never',
      justNow: 'just now',
      minutes: {
        one: '{n} min ago',
        many: '{n} min ago',
      },
      hours: {
        one: '{n} h ago',
        many: '{n} h ago',
      },
      yesterday: 'yesterday',
      days: {
        one: '{n} day ago',
        many: '{n} days ago',
      },
    },
    link: {
      yourBank: 'your bank',
      opening: {
        short: 'Opening Plaid…',
        long: 'Opening Plaid in your browser…',
      },
      open: {
        short: 'Waiting for Plaid',
        long: 'Plaid is open in your browser. This closes on its own when the bank is connected.',
      },
      returned: {
        short: 'Connecting {bank}…',
        long: 'Back from Plaid. Connecting {bank}…',
      },
      pulling: {
        short: 'Pulling {bank}…',
        long: 'Pulling transactions from {bank}…',
      },
      signIn: {
        short: 'Waiting for Plaid',
        long: 'Plaid is open in your browser. Sign in to {bank} there, and this updates on its own.',
      },
    },
  },
  feedback: {
    title: 'Send feedback',
    whatIsIt: 'What is it about?',
    includeContext: 'Include the version and the kind of machine',
    includeQuestions: {
      one: 'Include the {n} question the app could not answer',
      many: 'Include the {n} questions the app could not answer',
    },
    questionsHeading: 'Questions Orvel Local could not answer:',
    privacy:
      'This opens a mail draft you send yourself. Nothing is attached: no transactions, no figures, no logs.',
    copyInstead: 'Copy instead',
    cancel: 'Cancel',
    openDraft: 'Open a mail draft',
    sentMail: 'The draft is open in your mail client. Nothing was sent until you send it.',
    sentCopy: 'Copied. Paste it into a mail to {address}.',
    writeAnother: 'Write another',
    done: 'Done',
    kinds: {
      bug: {
        label: 'Something is wrong',
        placeholder: 'What did you do, and what happened instead?',
      },
      idea: {
        label: 'An idea',
        placeholder: 'What would you like Orvel Local to do?',
      },
      other: {
        label: 'Something else',
        placeholder: 'Say what you like.',
      },
    },
  },
  app: {
    rangeSameYear: '{from} – {to}, {year}',
    rangeCrossYear: '{from}, {fromYear} – {to}, {toYear}',
    opening: 'Opening the ledger…',
    resetTitle: 'Start fresh?',
    resetBody:
      'Every transaction, plan, rule, goal and balance on this machine is deleted, and also the copies Orvel Local made before updates. The app goes back to its first screen. The built-in categories and your country stay, and a connected bank stays connected and downloads its history again. Export first if you want a copy. The export keeps your transactions, not your plans, rules, goals and balances.',
    cancel: 'Cancel',
    deleteEverything: 'Delete everything',
    deleting: 'Deleting…',
    resetFailed: 'Start fresh did not finish. {error}',
    saved: 'Saved as {file}.',
    needReview: { one: '{n} needs review', many: '{n} need review' },
    internalExcluded: { one: '{n} internal move excluded', many: '{n} internal moves excluded' },
    firstRun: {
      title: 'Your money, on your machine.',
      lede: 'Import a bank export. Orvel tells you what changed.',
      dropTitle: 'Drop a bank export here',
      dropSub: 'A CSV, Excel, OFX, QIF, MT940 or PDF (beta) file from any bank',
      chooseFile: 'Choose a file',
      loadingSample: 'Loading the sample…',
      trySample: 'Or try the sample data',
      privacy: 'Nothing leaves this machine.',
      previewSpent: 'spent in September',
      previewLede: 'Two things worth a look in September.',
      previewPower: 'PG&E Electric',
      previewLandlord: 'Hudson Property Mgmt',
      previewRose: '{merchant} went up',
      previewRoseAmounts: '{from} to {to} a month.',
      previewBiggest: 'Biggest charge: {merchant}',
      previewBiggestAmount: '{amount} on {day}.',
      previewAsk: 'Why is September higher?',
    },
  },
}
