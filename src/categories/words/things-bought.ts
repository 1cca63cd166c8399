import type { LanguageWords } from './leaf-words.ts'

/**
 * What people have bought and type into a list of categories, in the languages of the window. No bank and no budget calls
 * a category so, and who asks the chat for "milk" means no groceries: the other lists do without these words.
 */
export const thingsBought: LanguageWords = {
  Groceries: `
    milk, bread, eggs, cheese, meat, fish, fruit, vegetables, veggies, rice, nappies, diapers,
    弁当, パン, 野菜, 果物, 肉, 魚, 米, 牛乳, 卵, 惣菜`,
  'Restaurants & Bars': 'breakfast, brunch, sushi, curry, steak, 寿司, 焼肉, 定食, うどん, そば',
  'Coffee Shops': 'latte, espresso, cappuccino, スタバ',
  'Fast Food': 'kebab, sandwich, fries, マック, ハンバーガー, 牛丼, ピザ',
  'Alcohol & Bars': 'cocktails, whisky, whiskey, spirits, party, ビール, ワイン, 日本酒, 焼酎',
  'Other Food & Dining': 'ice cream, icecream, sweets, candy, chocolate, soda, ケーキ, アイス, ジュース',
  'Gas & Fuel': 'charging',
  'Other Transportation': 'mechanic, garage, car wash, carwash, tyres, tires, oil change, タイヤ',
  Clothing: `
    shirt, t-shirt, jeans, trousers, pants, jacket, coat, dress, socks, underwear, hat, bag, シャツ, コート,
    ズボン, 帽子, 靴下, バッグ`,
  Electronics: `
    laptop, tablet, headphones, earphones, charger, camera, printer, monitor, イヤホン, カメラ, 充電器, タブレット`,
  'Home Goods': `
    sofa, couch, bed, mattress, chair, table, lamp, curtains, pans, dishes, towels, ベッド, ソファ, 布団, 椅子,
    机, 食器, 洗剤, ティッシュ`,
  'Gifts & Novelties': 'bouquet, 花束',
  'Other Shopping': 'cat food, cigarettes, smoking, vape, pens, notebook, 犬, 猫, 煙草, ペン',
  'Events & Concerts': 'football match, match, 試合',
  Gaming: 'lotto',
  'Home Maintenance': 'tools, paint, plants, locksmith, 工具, 植物',
  Phone: 'sim, sim card',
  'Internet & Cable': 'ネット',
  Doctor: 'checkup, vaccine, 検診, 予防接種',
  Pharmacy: 'pills, meds, vitamins, painkillers, plasters, マスク, ビタミン',
  Vision: 'glasses',
  Lodging: 'airbnb, hostel',
  'Gym & Fitness': 'swimming, pool, football, tennis, プール, テニス, サッカー',
  'Other Personal Care': 'shampoo, soap, toothpaste, シャンプー, 石鹸, 歯磨き粉',
  'Taxes & Government': 'passport, visa, council tax, speeding ticket, パスポート, 車両税',
  'Other Services': 'stamps, parcel, 切手, 荷物',
  'Credit Card Payment': 'カード',
  Gifts: 'wedding, 誕生日, 結婚式',
}
