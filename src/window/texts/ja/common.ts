/*
 * Supplies the Japanese wording shared around the window: crash notice, dropdowns, date picker,
 * bank sync, feedback form, reset dialog and first-run screen. The English object is imported for
 * its type alone, so the import vanishes at run time and loads no English text. That type ties the
 * two languages together by key, while the marks in braces are invisible to it: a misspelt {bank}
 * still passes as a string and would be left unfilled. Each one and many pair holds the same
 * sentence twice, since the Japanese wording here does not change with the count, but both keys
 * stay because the shape has both.
 */
import type { common as english } from '../en/common.ts'

/**
 * The annotation makes the type checker refuse a key that is missing here or unknown to the
 * English object. Marks may move to suit Japanese order: rangeSameYear writes the year once, so
 * 2026, 3月1日 and 3月15日 give 2026年3月1日〜3月15日, and from and to must not carry a year of their own.
 * Counters such as 件 and 分前 are in the text, so {n} is the bare number: 5 gives 5分前. Several sync
 * and reset texts promise what is kept or deleted, for example that settled rows stay after a
 * disconnect, so they must change together with that behaviour.
 */
export const common: typeof english = {
  comma: '、',
  crash: {
    title: 'このウィンドウで問題が発生しました。',
    body: 'データは無事です。ウィンドウを再読み込みすると続けられます。',
    reload: '再読み込み',
  },
  leftOut: {
    line: {
      one: '{currency}の明細{n}件（{money}）は、この数字に含まれていません。',
      many: '{currency}の明細{n}件（{money}）は、この数字に含まれていません。',
    },
    out: '出金{money}',
    in: '入金{money}',
    why: 'Orvelは異なる通貨を合計しません。',
  },
  dropdown: {
    filter: '入力して絞り込む',
    filterAria: '{what}を絞り込む',
    empty: '一致する項目はありません。',
  },
  unsaved: {
    question: '入力した内容はまだ保存されていません。',
    keep: '入力を続ける',
    drop: '破棄する',
  },
  colorPicker: {
    label: '色',
    hex: 'カラーコード',
  },
  datePicker: {
    monthYear: '{year}年{month}',
    fullDay: '{year}年{day}',
    prevMonth: '前の月',
    nextMonth: '次の月',
    clear: '消す',
    today: '今日',
  },
  sync: {
    bankSync: '銀行連携',
    banksConnected: {
      one: '接続済みの銀行{n}件',
      many: '接続済みの銀行{n}件',
    },
    noBank: '銀行は未接続',
    updated: '最終更新 {when}',
    stalled: '更新できません · 最終 {when}',
    someStalled: {
      one: '{n}件の銀行を更新できません',
      many: '{n}件の銀行を更新できません',
    },
    nothingYet: '明細は未取得',
    bankStalled: '現在、{bank}の新しい明細を取得できません。最終更新：{when}。自動で再試行を続けています。',
    bankNothingYet: '{bank}の明細はまだ取得できていません。自動で再試行を続けています。',
    nothingLeaves: 'データは外に出ません',
    usOnly: '対応は米国の銀行のみ',
    signInAgainShort: '再ログインが必要',
    signInAgain: '{bank}への再ログインが必要です。ログインするまで新しい明細は届きません。',
    signInAgainAction: '再ログイン',
    endedShort: '接続が切れています',
    ended:
      '{bank}との接続が切れたため、新しい明細は届きません。接続を解除してから、もう一度接続してください。',
    signedInAgainPulled: '{bank}に再ログインし、明細{n}件を取得しました。',
    signedInAgainPending: '{bank}に再ログインしました。明細はまだ取得できていません。',
    stillNeedsSignIn:
      'Plaidがまだ{bank}にログインできません。もう一度お試しください。何度も続くときは、「ご意見を送る」からお知らせください。',
    reauthClosed: '{bank}に再ログインしませんでした。接続は元のままです。',
    reauthFailed:
      '{bank}に再ログインできませんでした（Plaidの応答：{code}）。接続は元のままです。もう一度お試しください。何度も続くときは、「ご意見を送る」からお知らせください。',
    accounts: {
      one: '{n}口座 · {when}',
      many: '{n}口座 · {when}',
    },
    preparing: '準備中',
    disconnect: '接続を解除',
    disconnecting: '解除中…',
    connectedTwice:
      '{bank}が二重に接続されています。同じログイン情報なら、片方の接続を解除してください。接続枠を2つ使ううえ、同じ明細が二重に届くことがあります。',
    unrecorded:
      '{bank}は連携用のサーバーには接続されていますが、この家計簿には接続されていません。接続枠を1つ使うだけで、明細は届きません。接続を解除し、必要ならもう一度接続してください。',
    disconnectQuestion:
      '{bank}の接続を解除しますか？Plaidの接続情報と、Orvelのサーバーにあるトークンは削除されます。確定した明細は家計簿に残ります。確定前の明細は、このあと確定することがないため合計から外れ、「銀行で取り消し」と表示されます。',
    keep: '解除しない',
    theBank: 'この銀行',
    disconnected:
      '{bank}の接続を解除しました。確定した明細は家計簿に残っています。確定前の明細があれば、合計から外れました。',
    addBank: '銀行を追加',
    connectBank: '銀行を接続',
    cancel: 'キャンセル',
    connectedPending: '{bank}を接続しました。明細はまだ取得できていません。',
    connectedPulled: '{bank}を接続し、明細{n}件を取得しました。',
    timeout: 'Plaidが開いたまま時間切れになりました。準備ができたら、もう一度お試しください。',
    closedEarly: '銀行を選ぶ前にPlaidが閉じられました。',
    thisBank: 'この銀行',
    notApproved: '{bank}はPlaidでの承認待ちのため、まだ接続できません。数日後に、もう一度お試しください。',
    alreadyConnected: '{bank}はすでに接続されています。新しく追加されたものはありません。',
    bankDown:
      '現在、{bank}がPlaidに応答していないため、接続できませんでした。時間をおいて、もう一度お試しください。',
    couldNotConnect:
      '{bank}を接続できませんでした（Plaidの応答：{code}）。もう一度お試しください。何度も続くときは、「ご意見を送る」からお知らせください。',
    fineConnected:
      '新しい明細は、PlaidとOrvelのサーバーを通って自動で届きます。サーバーに残るのはトークンだけです。',
    fineLocal:
      '銀行を接続すると、新しい明細がPlaidを通って自動で届きます。サーバーに残るのは接続用のトークンだけです。',
    fineOutsideConnected:
      '銀行連携は、今のところ米国の銀行だけに対応しています。この家計簿の通貨は{currency}なので、銀行を追加できません。',
    fineOutsideLocal:
      '銀行連携は、今のところ米国の銀行だけに対応しています。この家計簿の通貨は{currency}なので使えません。代わりに銀行のファイルを取り込んでください。',
    localNoBank:
      'AIモデルも家計簿もこの端末の中にあり、回答もすべてここで作られます。銀行を接続していないので、明細の自動取得はなく、Orvelのサーバーにも銀行への接続情報はありません。',
    ago: {
      never: 'なし',
      justNow: 'たった今',
      minutes: {
        one: '{n}分前',
        many: '{n}分前',
      },
      hours: {
        one: '{n}時間前',
        many: '{n}時間前',
      },
      yesterday: '昨日',
      days: {
        one: '{n}日前',
        many: '{n}日前',
      },
    },
    link: {
      yourBank: '銀行',
      opening: {
        short: 'Plaidを開いています…',
        long: 'ブラウザーでPlaidを開いています…',
      },
      open: {
        short: 'Plaidでの操作待ち',
        long: 'ブラウザーでPlaidを開きました。銀行の接続が終わると、この表示は自動で閉じます。',
      },
      returned: {
        short: '{bank}を接続中…',
        long: 'Plaidでの操作が終わりました。{bank}を接続しています…',
      },
      pulling: {
        short: '{bank}の明細を取得中…',
        long: '{bank}の明細を取得しています…',
      },
      signIn: {
        short: 'Plaidでの操作待ち',
        long: 'ブラウザーでPlaidを開きました。{bank}にログインすると、この表示は自動で更新されます。',
      },
    },
  },
  feedback: {
    title: 'ご意見を送る',
    whatIsIt: 'どんな内容ですか？',
    includeContext: 'バージョンと端末の種類を添える',
    includeQuestions: {
      one: 'アプリが答えられなかった質問{n}件を添える',
      many: 'アプリが答えられなかった質問{n}件を添える',
    },
    questionsHeading: 'Orvel Localが答えられなかった質問：',
    privacy: 'メールの下書きを開きます。送信はご自身で行ってください。明細、金額、ログは添付されません。',
    copyInstead: '内容をコピー',
    cancel: 'キャンセル',
    openDraft: 'メールの下書きを開く',
    sentMail: 'メールソフトで下書きを開きました。送信するまで、何も送られません。',
    sentCopy: 'コピーしました。{address}宛てのメールに貼り付けてください。',
    writeAnother: 'もう1件書く',
    done: '完了',
    kinds: {
      bug: {
        label: '不具合',
        placeholder: '何をしたときに、どうなりましたか？',
      },
      idea: {
        label: 'ご要望',
        placeholder: 'Orvel Localに何ができるとよいですか？',
      },
      other: {
        label: 'その他',
        placeholder: '何でもお書きください。',
      },
    },
  },
  app: {
    rangeSameYear: '{year}年{from}〜{to}',
    rangeCrossYear: '{fromYear}年{from}〜{toYear}年{to}',
    opening: '家計簿を開いています…',
    resetTitle: '最初からやり直しますか？',
    resetBody:
      'この端末にある明細、予算、ルール、貯蓄目標、残高をすべて削除します。更新前にOrvel Localが作ったコピーも削除し、最初の画面に戻ります。標準のカテゴリと国の設定は残ります。銀行の接続もそのまま残り、過去の明細がもう一度届きます。控えが必要なら、先に書き出してください。書き出されるのは明細だけで、予算、ルール、貯蓄目標、残高は含まれません。',
    cancel: 'キャンセル',
    deleteEverything: 'すべて削除',
    deleting: '削除中…',
    resetFailed: '「最初からやり直す」を完了できませんでした。{error}',
    saved: '{file}として保存しました。',
    needReview: { one: '{n}件は確認が必要', many: '{n}件は確認が必要' },
    internalExcluded: { one: '口座間の移動{n}件を除外', many: '口座間の移動{n}件を除外' },
    firstRun: {
      title: 'お金の記録を、自分の端末の中に。',
      lede: '銀行の取引明細を取り込むと、何が変わったかをOrvelがお知らせします。',
      dropTitle: '銀行の取引明細をここにドラッグ＆ドロップ',
      dropSub: '銀行を問わず、CSV、Excel、OFX、QIF、MT940、PDF（ベータ版）に対応',
      chooseFile: 'ファイルを選ぶ',
      loadingSample: 'サンプルを読み込み中…',
      trySample: 'サンプルデータで試す',
      privacy: 'データはこの端末の外に出ません。',
      previewSpent: '9月の支出',
      previewLede: '9月は、気になる点が2つあります。',
      previewPower: '東都あかり電力',
      previewLandlord: 'ヒノキ不動産管理',
      previewRose: '{merchant}の支払いが増えました',
      previewRoseAmounts: '月{from}から{to}へ。',
      previewBiggest: '一番大きな支払い：{merchant}',
      previewBiggestAmount: '{day}に{amount}。',
      // The chat is asked in English.
      previewAsk: 'Why is September higher?',
    },
  },
}
