/*
 * Shows one warning box when the ledger was opened with a reason for being read-only. The reason
 * is read as soon as the function is called, the box waits for the window's loaded event, and the
 * words are then picked by language and reason. The ledger has to be opened before the call, and
 * the call has to come before the window has loaded, since the wait ends only with that event.
 */
import { type LedgerOpenState, ledgerOpenState, type ReadOnlyReason } from '../budget/ledger/ledger-file.ts'
import type { Desktop, DesktopWindow } from '../platform/desktop.ts'
import { interfaceLanguage, type Language } from '../state/language.ts'

/** Tells the person when the ledger opened read-only, and why. Nothing waits for the answer. */
export async function warnIfReadOnly(
  window: Pick<DesktopWindow, 'on'>,
  desktop: Pick<Desktop, 'showMessage'>,
): Promise<void> {
  // This runs before the first await, so the state is the one at the time of the call. setUpOnce
  // opens the ledger first; with no state yet, the function would end silently.
  const state = ledgerOpenState()
  // Covers both no state and a state without a reason. It returns before a listener is put on the
  // window.
  if (!state?.reason) return
  // A box that is there before the window disappears behind it.
  await new Promise<void>((resolve) => window.on('loaded', resolve))
  // Asked for after the wait, so the box follows the language that holds when it appears.
  const texts = readOnlyTexts[interfaceLanguage()]
  // Damage is the one reason whose text needs figures, so it is a function; the others are looked
  // up by their own name, as 'disk_full' gives texts.disk_full.
  const detail = state.reason === 'damaged' ? texts.damaged(state.missing) : texts[state.reason]
  await desktop.showMessage({ kind: 'warning', message: texts.title, detail, buttons: ['OK'] })
}

/**
 * Built from ReadOnlyReason, so a new reason doesn't compile until each language has a text for
 * it.
 */
type ReadOnlyTexts = Record<'title' | Exclude<ReadOnlyReason, 'damaged'>, string> & {
  damaged(missing: LedgerOpenState['missing']): string
}

/**
 * The “backups” folder named in these texts is the one that resetLedger also names beside the
 * ledger file; a new folder name has to be changed in both places.
 */
const readOnlyTexts: Record<Language, ReadOnlyTexts> = {
  en: {
    title: 'Your data is open read-only',
    // Without figures the second entry is falsy and the filter drops it, which leaves no doubled
    // space. With rows 12 and of 340 it reads “12 of 340 transactions can no longer be read.”
    damaged: (missing) =>
      [
        'The file with your data is damaged, so Orvel Local did not change it.',
        missing && `${missing.rows} of ${missing.of} transactions can no longer be read.`,
        'You can look at what can still be read, but some of it may be missing or wrong, and changes are not saved. Copies from before updates, if there are any, are in the folder “backups” beside it.',
        'To go on, export your transactions from the sidebar, quit, move “orvel-local.sqlite” to another place, open Orvel Local and import the export.',
      ]
        .filter(Boolean)
        .join(' '),
    newer:
      'A newer version of Orvel Local keeps your data in another form, so this one does not change it. You can look at it, but changes are not saved. Install the newest version to go on.',
    not_writable:
      'Orvel Local may not write to the file with your data. You can look at it, but changes are not saved. Allow writing to it, then quit and open Orvel Local again.',
    disk_full:
      'The disk with your data takes nothing more: it may be full. You can look at your data, but changes are not saved. Make some free space on the disk, then quit and open Orvel Local again.',
    backup_failed:
      'Orvel Local could not make a copy of your data before the update, so it did not change your data. Your data is open read-only: you can look at it, but changes are not saved. Make some free space on the disk, then quit and open Orvel Local again.',
    migration_failed:
      'Orvel Local could not update your data, so it put everything back as it was. Your data is open read-only: you can look at it, but changes are not saved. A copy from before the update is kept on this machine. Please send feedback from the sidebar.',
  },
  ja: {
    title: 'データは読み取り専用で開いています',
    // The total comes first here, so 12 of 340 reads 明細340件のうち12件. The sentences are joined
    // without a space, as Japanese is written.
    damaged: (missing) =>
      [
        'データのファイルが壊れているため、Orvel Local はデータを変更していません。',
        missing && `明細${missing.of}件のうち${missing.rows}件は読み取れません。`,
        '読み取れる部分は見ることができますが、一部が欠けていたり誤っていたりする可能性があり、変更は保存されません。更新前のコピーがある場合は、同じ場所の「backups」フォルダーにあります。',
        '続けて使うには、サイドバーから明細を書き出して終了し、「orvel-local.sqlite」を別の場所に移してから開き直し、書き出したファイルを取り込んでください。',
      ]
        .filter(Boolean)
        .join(''),
    newer:
      'データは新しいバージョンの Orvel Local の形式で保存されているため、このバージョンでは変更しません。見ることはできますが、変更は保存されません。続けるには最新のバージョンをインストールしてください。',
    not_writable:
      'データのファイルに書き込む権限がありません。見ることはできますが、変更は保存されません。書き込みを許可してから、Orvel Local を終了して開き直してください。',
    disk_full:
      'データのあるディスクに書き込めません。空き容量がない可能性があります。データを見ることはできますが、変更は保存されません。ディスクの空きを増やしてから、Orvel Local を終了して開き直してください。',
    backup_failed:
      '更新の前にデータのコピーを作れなかったため、Orvel Local はデータを変更していません。データは読み取り専用で開いています。見ることはできますが、変更は保存されません。ディスクの空きを増やしてから、Orvel Local を終了して開き直してください。',
    migration_failed:
      'Orvel Local はデータを更新できなかったため、すべてを元のままに戻しました。データは読み取り専用で開いています。見ることはできますが、変更は保存されません。更新前のコピーはこの端末に残っています。サイドバーの「ご意見を送る」からお知らせください。',
  },
}
