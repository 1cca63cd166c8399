/*
 * Supplies the Japanese wording for a month's spending, from the notices and totals down to the
 * target and plan forms. The import brings in only a type and is gone at run time. Sentences are
 * built by filling marks in braces, and their order differs from the English where the grammar
 * asks for it, so callers must fill them by name and not by position. Where a text has one and
 * many forms, the two are identical here, and either choice reads correctly.
 */
import type { spending as english } from '../en/spending.ts'

/**
 * Some texts only work beside their neighbours. noSpending puts と straight after {action}, so
 * importAction has to end in a plain verb: 取り込む and と join into 取り込むと, "when you import". hint
 * follows its note with no space, as Japanese needs none after 。, so the notes here end without
 * the trailing space the English ones carry. dots.head names the length of the month first: month
 * 9月, day 12 and days 30 give 9月・30日中12日目. ofPlanned opens with a slash because it continues a
 * spent amount. daysRemaining starts with the counter 日, so the number must stand directly before
 * it.
 */
export const spending: typeof english = {
  loadError: 'この月を読み込めませんでした。{error}',
  working: '計算しています…',
  carried: '{month}の予算を引き継ぎました。予算{planned}に対して、支出は{spent}でした。',
  scheduled: {
    one: '明日以降の日付の明細が{n}件（{amount}）あります。その日になるまで集計に入りません。',
    many: '明日以降の日付の明細が{n}件（{amount}）あります。その日になるまで集計に入りません。',
  },
  pending: {
    one: '確定前の請求{n}件（{amount}）を含みます。銀行のアプリには、確定するまで出ないことがあります。',
    many: '確定前の請求{n}件（{amount}）を含みます。銀行のアプリには、確定するまで出ないことがあります。',
  },
  pendingStale: {
    one: 'うち{n}件は{days}日以上たっても確定していません。銀行が取り消した可能性があります。',
    many: 'うち{n}件は{days}日以上たっても確定していません。銀行が取り消した可能性があります。',
    // The month has one pending charge, and it is the stale one.
    only: '{days}日たっても確定していません。銀行が取り消した可能性があります。',
  },
  unpairedCards: {
    one: 'カードの支払い{n}件（{amount}）に対応するカードがOrvelにありません。カードの明細を取り込んでいない場合、そのカードでの買い物は支出に入っていません。',
    many: 'カードの支払い{n}件（{amount}）に対応するカードがOrvelにありません。カードの明細を取り込んでいない場合、そのカードでの買い物は支出に入っていません。',
  },
  hero: {
    spent: '支出',
    planned: '予算',
    plannedWithCarry: '予算（うち繰り越し{amount}）',
    setUpPlan: '予算を立てる',
    overBudget: '予算超過',
    left: '残り',
    // The number of days stands beside the text, not in it.
    daysRemaining: { one: '日（残り）', many: '日（残り）' },
  },
  bar: {
    plan: '予算{amount}',
    mergedOver: '支出{spent}、予算{planned}',
  },
  dots: {
    head: '{month}・{days}日中{day}日目',
    toGo: { one: '残り{n}日', many: '残り{n}日' },
    lastDay: '最終日',
    left: 'あと{amount}',
    over: '予算を{amount}超過',
    // The plan is for some categories only.
    ofPart: { left: '予算{planned}のうち残り{amount}', over: '予算{planned}を{amount}超過' },
    join: '・',
    spentSoFar: 'これまでの支出',
    spent: '支出',
    ofPlanned: '/ 予算{amount}',
    ofPlannedCarry: '/ 予算{amount}（うち繰り越し{carry}）',
    more: '{month}の同じ日より{amount}多い',
    less: '{month}の同じ日より{amount}少ない',
    same: '{month}の同じ日と同額',
    moreWhole: '{month}全体より{amount}多い',
    lessWhole: '{month}全体より{amount}少ない',
    sameWhole: '{month}全体と同額',
    oneDot: '1つの点は{amount}',
    planLabel: '予算・{amount}',
    today: '今日',
    lastKey: '{month}の同じ日まで',
    tipSoFar: '{month}（今日まで）: {amount}',
    tipBy: '{date}まで（{month}）: {amount}',
    // {date} is a day of the month on screen, {month} the month before it.
    tipLastBy: '{month}（{date}と同じ日まで）: {amount}',
    tipWhole: '{month}全体: {amount}',
    aria: '{month}の支出の累計を日ごとに、カテゴリの色で示しています。{day}日目までに{amount}。白抜きの点は{last}の同じ日まで：{lastAmount}。1つの点は{unit}。',
    ariaLastWhole:
      '{month}の支出の累計を日ごとに、カテゴリの色で示しています。{day}日目までに{amount}。白抜きの点は{last}全体：{lastAmount}。1つの点は{unit}。',
    ariaAlone:
      '{month}の支出の累計を日ごとに、カテゴリの色で示しています。{day}日目までに{amount}。1つの点は{unit}。',
    ariaPast: '{month}の支出の累計を日ごとに、カテゴリの色で示しています。合計{amount}。1つの点は{unit}。',
    ariaPlan: '予算は{amount}。',
  },
  budget: {
    title: '予算',
    planTools: '予算ツール',
    // {action} is where the button stands that reads importAction.
    noSpending: '{month}の支出の記録はありません。{action}と、ここに表示されます。',
    importAction: '銀行の取引明細を取り込む',
    colCategory: 'カテゴリ',
    colPlanned: '予定',
    colSpent: '支出',
    colLeft: '残り',
    leftOfTargets: '目標を決めたカテゴリの支出だけを数えています。',
    hideSubcategories: 'サブカテゴリを隠す',
    showSubcategories: 'サブカテゴリを表示',
    changeTarget: 'この目標を変える',
    setTarget: '目標を決める',
    showTransactions: '{name}の明細を表示',
    manageCategories: 'カテゴリを管理',
  },
  cash: {
    title: 'お金の動き',
    in: '入金',
    refundCredits: '返金',
    refundHint:
      '同じカテゴリの買い物を上回った分の返金です。支出のマイナスではなく、戻ってきたお金として数えます。',
    out: '出金',
    outHint:
      '出金は支出より{amount}多くなっています。ローンやカードの支払いは、お金は動いても消費ではないため、支出の合計に入りません。',
    net: '差引',
    internalExcluded: '口座間の移動は含みません',
    ask: 'この月について聞く',
  },
  recent: {
    title: '最近の明細',
    viewAll: 'すべて見る',
    none: '{month}の明細はありません。',
    colMerchant: '店名',
    colCategory: 'カテゴリ',
    colDate: '日付',
    colAmount: '金額',
    uncategorised: '未分類',
  },
  target: {
    title: '{name}の目標',
    howMuch: '{month}の目標額',
    // {note} is one of the three notes below or empty.
    hint: '{note}0にすると、目標はなくなります。',
    noteWithCarry: '前月から繰り越した{amount}を加えて、合計{total}になります。',
    noteWithoutCarry: '前月の余り{amount}は繰り越さず、目標は{target}になります。',
    noteSubTargets:
      'サブカテゴリの目標は合計{amount}です。ここで目標を決めると、その合計の代わりに使われます。',
    carryLabel: '余った分を翌月に繰り越す',
    carryHelp: '前月の余りはこの目標に加わり、この月の余りは翌月に回ります。使いすぎた分は繰り越しません。',
    cancel: 'キャンセル',
    saving: '保存中…',
    save: '目標を保存',
  },
  plan: {
    title: '{month}の予算',
    lede: '予算は立てなくてもかまいません。この画面のほかの機能は、予算がなくても使えます。目標を決めておくと、「いくら使ったか」だけでなく「思ったとおりに使えているか」もわかります。',
    incomeLabel: '月の収入',
    incomeHint: '貯蓄率の計算と、下のテンプレートに使います。',
    incomeInvalid: '収入は0以上の金額で入力してください。',
    incomeSaved: '{month}の収入を保存しました。',
    saveIncome: '収入を保存',
    historyHead: 'これまでの支出をもとに決める',
    historyLede:
      '最初の予算は、実際に使った額をもとにするのが一番確かです。各カテゴリの目標を、直近3か月の平均（記録がまだ短いときは、ある月だけの平均）に設定します。',
    historyButton: '直近3か月の平均を使う',
    historyDone: {
      one: 'これまでの支出から、目標を{n}件設定しました。',
      many: 'これまでの支出から、目標を{n}件設定しました。',
    },
    templatesHead: 'よくある配分をもとに決める',
    templatesLede: '目標がまだないカテゴリだけに設定します。自分で決めた目標はそのまま残ります。',
    apply: '適用',
    applied: {
      one: '{name}：目標を{n}件設定しました（そのまま残した目標：{skipped}件）。',
      many: '{name}：目標を{n}件設定しました（そのまま残した目標：{skipped}件）。',
    },
    needIncome: '先に月の収入を入力してください。テンプレートは、その金額をカテゴリに割り振ります。',
    templates: {
      '50_30_20': {
        name: '50 / 30 / 20',
        body: '収入の半分を必要なものに、3割を欲しいものに、2割を貯蓄と返済に充てます。',
      },
      pay_yourself_first: {
        name: 'まず自分に払う',
        body: '先に貯蓄と投資の分を取り分け、残りを均等に分けます。',
      },
      envelope: { name: '封筒分け', body: 'カテゴリごとに使う額を決め、翌月には繰り越しません。' },
      zero_based: { name: 'ゼロベース', body: '収入のすべてに使い道を決め、余りは翌月に繰り越します。' },
    },
  },
}
