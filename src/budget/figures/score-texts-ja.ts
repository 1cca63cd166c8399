/*
 * Holds the Japanese words of the score: fixed strings, and functions that set finished figures
 * into a sentence. ScoreTexts is the type of the English object, so a key missing here does not
 * compile. It is imported as a type only, because score-texts.ts imports this object in turn and a
 * value import would close a cycle at load. The sentences spell out the weights, the utilisation
 * thresholds and the nine months of history, so they have to follow the code when those change.
 */
import type { ScoreTexts } from './score-texts.ts'

// 指標 and スコアの対象外 are the window's words for a measure and for one left out of the score.
export const japaneseScoreTexts: ScoreTexts = {
  methodologyNote:
    'ご自分の明細と入力した残高をもとに、この端末の中で計算しています。入出金から支払い能力を見る審査と同じ考え方です。信用スコアではありません。信用情報機関のデータは使わず、照会も行わないので、信用情報には影響しません。',
  notEnoughHistory: '正直に採点するには記録が足りません。数か月分の明細を取り込むとスコアが出ます。',
  noSignalYet:
    'どの指標にも採点できるだけの材料がまだありません。明細をもっと取り込むか、「口座と残高」で残高を入力してください。',
  bills: {
    label: '支払いの状況',
    analog: '米国のFICOスコアの「支払い履歴」にあたる指標、重みは35%',
    headlineNone: '定期的な支払いはまだ見つかっていません',
    // The counter 件 suits every number, so there is no plural to choose as in English.
    headline: (count, percent) => `定期的な支払い${count}件、${percent}が予定どおり`,
    detailNone:
      'この指標は、決まった間隔で同じくらいの額が出ていく支払いと、途中で額が一度だけ変わった支払いを探します。家賃、公共料金、定額サービスなどです。まだ見つかっていないので、推測で点を付けず、スコアの対象外にしています。',
    // Used only when at least one bill runs; detailNone covers the other case.
    detail: (count, percent) =>
      `いま続いている定期的な支払いが${count}件見つかりました。過去6か月に予定されていた支払いを1回ずつ確かめたところ、${percent}が行われていました。信用情報に載るのはローンとカードだけです。家賃や公共料金は報告されませんが、この指標はそれも見ています。`,
    improve:
      '定期的な支払いは、残高に余裕のある口座からの自動引き落としにしましょう。見つかった支払いが1回抜けるだけで、この数字は動きます。',
    statTracked: '見ている支払い',
    statOnSchedule: '予定どおり',
    statLoad: '毎月の支払い額',
    // The label beside it already says monthly, so the amount stands alone.
    loadValue: (amount) => amount,
  },
  debt: {
    label: '借入の重さ',
    analog: '米国のFICOスコアの「借入残高」にあたる指標、重みは30%',
    headlineNone: '収入もカードの残高もまだないので、借入の重さは測れません',
    headlineBoth: (utilisation, dti) => `カード利用率${utilisation}、収入のうち${dti}が返済へ`,
    headlineUtilisation: (utilisation) => `使える枠のうち${utilisation}を使用中`,
    headlineNoLoans: 'ローンの返済はありません。収入のうち返済は0%です',
    // A ratio of exactly 0 does not come here, as debtHeadline takes headlineNoLoans for it.
    headlineDti: (dti) => `収入のうち${dti}がローンの返済です`,
    detailNone:
      '借入の重さを測るには、返済比率を出すための収入か、利用率を出すためのクレジットカードの限度額が必要です。限度額は「口座と残高」で入力できます。どちらもまだないので、推測で点を付けず、スコアの対象外にしています。',
    // The 30% named here is also the 0.3 above which measureDebt gives improveUtilisation.
    detailUtilisation: (owed, limits, utilisation) =>
      `カードの残高は${owed}、限度額は合わせて${limits}で、利用率は${utilisation}です。借入残高の評価を最も左右するのがこの利用率です。30%未満なら健全とされ、スコアの高い人は10%未満です。利用率は締め日ごとに新しくなります。`,
    detailDti: (payments, income, dti) =>
      `過去6か月のローンの返済は月平均${payments}、収入は月${income}で、返済比率は${dti}です。米国の金融機関は36%未満を健全とみなし、適格住宅ローンの上限を43%としています。カードの支払いは二重に数えていません。カードで買ったものを、すでに支出に数えているからです。`,
    improveUtilisation:
      '締め日までに、カードの残高を限度額の30%未満に減らしましょう。利用率は毎月新しくなるので、この指標は次の締め日までに変わります。',
    improveDti:
      'いちばん小さいローンを終わらせると、最も大きな余裕が生まれます。返済が1つ終わるたびに、その分の収入が手元に戻ります。',
    improve:
      '収入に対する返済の割合を低く保ち、カードの残高を限度額の30%未満に抑えましょう。スコアの高い人は10%未満です。',
    statUtilisation: 'カード利用率',
    statDti: '返済比率',
    statBalances: 'カードの残高',
  },
  buffer: {
    label: '現金の余裕',
    analog: '米国のFICOスコアの「利用年数」に代わる指標、重みは15%',
    headlineNone: '残高が未入力なので、現金の持続期間は測れません',
    headline: (months) => `ふだんの出金${months}か月分の現金`,
    detailNone:
      '現金の持続期間は、すぐ使える現金を月々の出金の平均で割ったものです。Orvelが銀行のファイルから取り込むのは明細だけで、残高は取り込みません。「口座と残高」で普通預金と貯蓄口座の残高を入力すると、測れるようになります。',
    // Three and six months are also points of the buffer curve, worth 80 and 100.
    detail: (liquid, outflow, months) =>
      `普通預金と貯蓄口座にあるのは合わせて${liquid}、月々の出金は${outflow}で、${months}か月分にあたります。入出金を見る審査で最も重視される数字です。余裕があれば、急な出費があっても支払いを滞らせずにすむからです。3か月分が一般的な最低ライン、6か月分あれば万全とされます。`,
    improve:
      '少額でもかまわないので、給料日に自動で貯蓄へ回しましょう。余裕は積み重なり、1か月分増えるごとに次の急な出費が軽くなります。',
    statRunway: '持続期間',
    statLiquid: 'すぐ使える現金',
    statOutflow: '月々の出金',
    runwayValue: (months) => `${months}か月`,
    // Adds no word for the month, as statOutflow already has one.
    outflowValue: (amount) => amount,
  },
  discipline: {
    label: '支出の安定',
    analog: '米国のFICOスコアの「新規申込」にあたる指標、重みは10%',
    headlineNone: '測るには収入の記録が必要です',
    headline: (kept, positive) => `収入の${kept}が残り、${positive}の月が黒字`,
    detailNone:
      'この指標は、月ごとに出金を収入と比べます。明細に収入が出てくるまでは、推測で点を付けず、スコアの対象外にしています。',
    // Can show a kept share below zero, unlike the headline, which measureDiscipline holds at 0%
    // or more.
    detail: (kept, positive, volatility) =>
      `過去6か月では、すべての出金のあとに収入の平均${kept}が残り、収入のあった月の${positive}が黒字でした。毎月の支出は、平均を中心に${volatility}の幅で振れています。黒字の月が続くことは、良い習慣の最も確かなしるしです。ほかのすべての指標の行方を示すからです。`,
    improveLow:
      '今月は、カテゴリを1つ選んで上限を決めましょう。貯蓄率10%が、ほかの指標もひとりでに良くなり始める境目です。',
    improve: '黒字の連続を守りましょう。一度だけ大きく残す月より、毎月の黒字のほうが価値があります。',
    statSavingsRate: '貯蓄率',
    statPositiveMonths: '黒字の月',
    statVolatility: '支出の振れ',
  },
  history: {
    label: '続けてきた期間',
    analog: '米国のFICOスコアでは、利用年数と借入の種類で全体の4分の1、ここでは10%だけ',
    headline: (months) => `明細${months}か月分の記録`,
    // With no account counted, the sentence speaks of お手持ちの口座 instead of 0件.
    detail: (months, accounts) =>
      `${accounts > 0 ? `${accounts}件の口座` : 'お手持ちの口座'}について、${months}か月分の記録が見えています。信用情報では、利用年数と種類の組み合わせが合わせてスコアの4分の1を占めます。若い人や借入のない人のスコアが低くなるのはそのためです。ここでは10%だけで、9か月分の記録があれば満点です。記録が少ないとスコアの確かさは下がりますが、それで人が決まるわけではありません。`,
    improveMaxed: '満点です。この指標はこれ以上上がりません。',
    improve:
      'この指標は、時間がたてば自然に上がります。記録が1か月増えるごとに上がり、9か月で満点になります。',
    statMonths: '記録の月数',
    statAccounts: '口座',
    statTransactions: '明細',
  },
  runway: {
    noBalances:
      '現金の持続期間を測るには、「口座と残高」で普通預金か貯蓄口座の残高を入力してください。Orvelが銀行のファイルから取り込むのは明細だけで、残高は取り込みません。',
    noOutflow: '支出の記録がまだ足りません。現金の持続期間には、少なくとも1か月分の実際の記録が必要です。',
  },
}
