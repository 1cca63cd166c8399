/*
 * Supplies the Japanese labels and messages around the help pages, while englishNote tells the
 * reader that the pages themselves are in English only.
 */
import type { help as english } from '../en/help.ts'

/**
 * Both forms of results read the same, so 1 gives 1件 and 8 gives 8件. The search term goes inside
 * the brackets of noResults, so {q} needs no quotes of its own.
 */
export const help: typeof english = {
  title: 'ヘルプ',
  navTitle: 'Orvel Localの使い方（この端末の中で読めます）',
  search: 'ヘルプを検索',
  searchTitle: 'ヘルプを検索（/ キーまたはCtrl+F）',
  searchNote: '検索はこの端末の中で行います。入力した言葉は外に送られません。',
  results: {
    one: '{n}件',
    many: '{n}件',
  },
  noResults: '「{q}」に一致するページはありません。短い言葉で試してください。',
  docs: '目次',
  onThisPage: 'このページの内容',
  previous: '前へ',
  next: '次へ',
  openWeb: 'ウェブサイトで開く',
  openWebTitle: 'このページをブラウザーで開く',
  clear: '検索した言葉の色を消す',
  englishNote: 'ヘルプは英語のみです。',
  offline: '使用中のバージョンのヘルプです。ネットワークがなくても読めます。',
  aboutLine: 'このバージョンのヘルプはアプリに入っています。ネットワークがなくても読めます。',
  aboutOpen: 'ヘルプを開く',
  loadFailed: 'ヘルプを開けませんでした。',
  retry: 'もう一度試す',
}
