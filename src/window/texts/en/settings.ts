/*
 * Holds the English wording of the settings screen as one nested object, grouped by the part of
 * the screen that shows it. There are no functions here: a mark such as {region} or {n} is
 * ordinary text at this point and has to be replaced by whoever draws the string. Wording that
 * depends on a number comes as a one and many pair, and the reader of the pair makes the choice.
 * One text, version.explain, is different, because part of it is computed from the imported server
 * address while the module loads, so this import is needed at run time and not just for types.
 */
import { defaultSyncServer } from '../../../bridge/build-settings.ts'

/**
 * Only version.explain is a template literal: its ${...} runs once, on load, and new URL throws
 * there if the setting is not an absolute address, which stops each module that imports this one.
 * hostname leaves out scheme, port and path, so the sentence names the bare host. Units stand in
 * the text, so {gb} and {pct} need bare numbers: 4.1 gives "4.1 GB", 40 gives "(40%)". figuresLead
 * ends in a space and figuresTail opens with a full stop, so a sample figure fits between them.
 * The two order texts are worded to sit in the brackets around {order} in dates.body.
 */
export const settings = {
  title: 'Settings',
  saving: 'Saving…',
  privacy: 'Settings live in the ledger on this machine, like everything else.',
  nav: {
    general: 'General',
    about: 'About',
  },
  country: {
    label: 'Country and currency',
    aria: 'Country and currency',
    figuresLead: 'Every figure is written the way {region} writes it: ',
    figuresTail:
      ". This is the ledger's currency. An account can keep its own: the import asks when a file is in another currency. Amounts are never converted, and two currencies are never added together.",
    reseeded: 'The sample ledger was re-made for {region}: local shops, local prices.',
  },
  dates: {
    label: 'Dates',
    body: 'A file that writes 2026-03-04 or 4 Mar 2026 needs no reading. A file that writes 03/04/2026 is read the way {region} reads it ({order}) unless a date in the file proves otherwise, and the import sheet shows the choice so you can flip it.',
    orderMonthFirst: 'month first, so March 4',
    orderDayFirst: 'day first, so 3 April',
  },
  language: {
    label: 'Language',
    aria: 'Language',
    help: 'Changes the screens. Your figures keep the shape your country sets.',
    note: 'The chat is still asked in English and answers in English, and what it knows about money is based on the United States. Asked about a product from another country it will say so rather than guess.',
    files:
      'Bank files in any language import fine when their columns are picked by hand, and merchant names stay as the bank wrote them.',
  },
  version: {
    label: 'Version',
    running: 'You are running {app}.',
    newer: 'Version {version} is out.',
    newerInstalled: 'Version {version} is out and installed; restart to apply it.',
    newerDownloading:
      'Version {version} is out and downloading in the background ({pct}%); nothing to do yet.',
    nothingNewer: 'Nothing newer as of {when}.',
    restart: 'Restart to apply',
    keepUpToDate: 'Keep Orvel Local up to date',
    explain: `Orvel asks ${new URL(defaultSyncServer).hostname} whether a newer version exists and downloads it quietly when there is one. Nothing is installed until you restart. Nothing about you is ever sent: no ledger, no questions, no account, no identifier, and the check is not counted. Switch it off and the app makes no request at all after it collects its models, unless a bank is connected.`,
    checkNow: 'Check now',
    checking: 'Checking…',
    sendFeedback: 'Send feedback',
    notesModel: 'Notes model',
    notesLoaded: 'The notes model is loaded. Definitions and written answers are on.',
    notesLoading: 'The notes model is loading.',
    notesMissing:
      'The notes model could not be downloaded. Until it is, a definition is found only when it is asked for in a usual way.',
    notesFailed:
      'The notes model file is incomplete or damaged. Until it is fetched again, a definition is found only when it is asked for in a usual way.',
    redownload: 'Re-download',
    redownloading: 'Re-downloading…',
    notesUnwritable:
      "The models folder cannot be written to, so the notes model cannot be replaced. Fix the folder's permissions and press Re-download again.",
    backupLine:
      'A copy of your data from before the last update is kept on this machine. It can still hold rows you deleted after the update. Start fresh removes it.',
    backupReveal: 'Show in folder',
  },
  followUps: {
    label: 'Understanding questions',
    toggle: 'Better understanding',
    explain:
      'On by default. Orvel answers questions by fixed rules. A small model that ships with Orvel also reads each question, puts it into plainer words where that helps, and checks which answer fits. When none is sure enough, Orvel offers questions to choose from. Every figure still comes from your ledger. The model runs on this machine: nothing is downloaded for it, and nothing leaves the machine. It takes about 250 MB of memory, and most of that is free again when you turn it off.',
    loading: 'Loading the model…',
    ready: 'The model is loaded.',
    error:
      'The model could not be loaded, so the rules read your questions alone. Switch it off and on to try again.',
    damaged:
      'A file of the model is missing or damaged, so the rules read your questions alone. Install Orvel Local again to bring it back.',
    oldLine:
      'An older checking model ({gb} GB) from an earlier version is still on this machine. Orvel does not use it now.',
    oldRemove: 'Remove it',
    oldConfirm:
      'Remove the older checking model from this machine? This frees {gb} GB. If you go back to an earlier version of Orvel Local, it downloads that model again.',
    oldConfirmYes: 'Remove',
    oldConfirmNo: 'Keep it',
    oldRemoveFailed:
      'Orvel could not remove the file. Check the permissions of the models folder and try again.',
    oldNote: 'The old checker ({gb} GB) is no longer used. Remove it to free the space?',
    oldNoteRemove: 'Remove',
    oldNoteKeep: 'Keep',
  },
  unanswered: {
    label: 'Unanswered questions',
    none: 'None so far. When a question reaches the model or gets a question back, it is listed here.',
    count: {
      one: '{n} question, kept on this machine.',
      many: '{n} questions, kept on this machine.',
    },
    explain:
      'Nothing here is sent anywhere. If you send feedback you can tick a box to include these questions, so the next version can answer them in code.',
    model: 'answered by the model',
    clarify: 'asked what you meant',
    times: {
      one: 'asked {n} time',
      many: 'asked {n} times',
    },
    clear: 'Clear',
    clearing: 'Clearing…',
    sendFeedback: 'Send feedback',
  },
  ago: {
    justNow: 'just now',
    minutes: {
      one: '{n} minute ago',
      many: '{n} minutes ago',
    },
    hours: {
      one: '{n} hour ago',
      many: '{n} hours ago',
    },
    days: {
      one: '{n} day ago',
      many: '{n} days ago',
    },
  },
}
