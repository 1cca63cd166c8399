/**
 * How signs are read in the names of Japanese shops, companies, people and places, in Latin letters: those of the shops
 * that categories are known by, and the commonest of surnames and places. A sign that is missing leaves its name unread.
 */
export const kanjiReadings: ReadonlyMap<string, readonly string[]> = new Map(
  `
  一ichi,itsu,kazu 丁cho 七nana,shichi 万man 三san,mitsu,mi 上jo,ue,kami,uwa 下ka,ge,shimo,shita 不fu 世se,yo 丸maru,gan
  丹tan 久hisa,kyu 九kyu 事ji,koto 二ni 五go 井i,sei 亀kame 京kyo,kei 亭tei 今ima,kon 仙sen 代dai,yo,shiro 伊i 会kai,ai
  住ju,sumi 佐sa 便bin,ben 保ho,yasu 信shin,nobu 健ken 倉kura 光ko,hikari,mitsu 児ji,ko 全zen 八hachi,ya 公ko 六roku 共kyo
  兵hyo,hei 内uchi,nai 円en,maru 処dokoro,sho 出shutsu,de,ide 分bun 利ri 券ken 前mae,zen 力ryoku,riki 加ka 助suke 動do
  務mu 勝katsu 勢sei,se 北kita,hoku,hok 区ku 医i 十ju 千chi,sen 半han 協kyo 南minami,nan 卯u 印in,shirushi 原hara,gen
  友yu,tomo 受ju 口kuchi,ko 古furu,ko 台dai,tai 司shi,tsukasa 吉yoshi,kichi 同do 合go,ai 店ten,mise 名na,mei 命mei 和wa,kazu 品hin,shina
  商sho 喜ki 四yon,shi 固ko 国koku,kuni 國kuni,koku 園en,sono 圏ken 地chi,ji 坂saka 城jo,shiro,ki 埼sai 堂do 場ba,jo
  塚tsuka 塾juku 壱ichi 売uri,bai 夏natsu 外gai,ge,soto 多ta 大dai,tai,o 天ten,ama 太ta,tai 奈na 奨sho 子ko,shi,za 学gaku
  宅taku 安yasu,an 定tei,jo,sada 客kyaku 室shitsu,muro 宮miya,gu 家ya,ie,ka,ke 容yo 宿juku,shuku,yado 富tomi,fu 寺tera,ji
  寿ju,su,hisa 将sho,masa 小ko,sho,o 局kyoku 屋ya 山yama,san 岡oka 岩iwa 島shima,to 崎saki 川kawa,sen 州shu 工ko 市shi,ichi
  平hei,hira,taira 年nen,toshi 幌horo,poro 幼yo 広hiro,ko 庭niwa,tei 康ko,yasu 庵an 建ken,tate 式shiki 形kei,kata 後go
  得toku 志shi 急kyu 恵e,kei,megumi 息soku 愛ai 成sei,nari 戸to,ko,be 房bo,fusa 所sho,tokoro 手te 援en 損son 支shi 放ho
  教kyo 整sei 文bun,mon,fumi 斉sai 斎sai 料ryo 新shin,ni,ara 方ho,kata 旅ryo,tabi 族zoku 日ni,nichi,hi 明mei,aki,aka
  星hoshi,sei 映ei 春haru 昭sho,aki 書sho 月tsuki,getsu 有yu,ari 服fuku 期ki 木ki,moku,gi 本hon,moto 札satsu,sap 村mura
  杉sugi 束tsuka 来rai,ki 東to,higashi,azuma 松matsu 板ita 林hayashi,rin 果ka 柏kashiwa 柳yanagi 栄ei,sakae 株kabu 根ne
  桜sakura 梅ume 森mori 業gyo 楽raku,gaku 楼ro 構ko 横yoko 橋hashi,kyo 機ki 武take,bu,musa 歯ha,shi 毎mai 民min,tami
  気ki,ke 水mizu,sui 永naga,ei 池ike 沢sawa 河kawa,ka 油yu,abura 治ji,haru 津tsu 洋yo 活katsu 浜hama 浦ura 海kai,umi,mi
  清kiyo,shi,sei 済sai 渋shibu 渡wata 港minato,ko 湯yu,to 源gen 瀬se 災sai 焼yaki 無mu 熊kuma 片kata 牛gyu,ushi 物butsu,mono
  王o 理ri 生sei,nama,iki,o 産san 田ta,den 町machi,cho 画ga 界kai 番ban 畿ki 病byo 療ryo 税zei 膚fu 送so 邦ho,kuni 鼻bi 登to,nobori 白shiro,haku
  百hyaku 皮hi 目me 相sai,ai 県ken 眼gan 着gi 石ishi,seki 社sha 神kami,jin,kan,ko,shin 福fuku 秋aki 科ka 稚chi 積seki,tsumi
  空ku,sora 窪kubo 立tachi,ritsu,tate 竹take 第dai 米yone,kome 紀ki 細hoso 組kumi 経kei 線sen 美bi,mi 習shu 義yoshi,gi
  耳ji 育iku 肉niku 自ji 航ko 良ryo,yoshi,ra 花hana,ka 英ei,hide 茶cha,sa 荘so 荻ogi 菓ka 菜sai,na 葉ha,yo 蔵kura,zo
  薬yaku,kusuri 藤fuji,to 融yu 行ko,gyo 術jutsu 装so 製sei 西nishi,sei,sai 角kado,kaku 証sho 設setsu 診shin 話wa 費hi
  資shi 貴ki,taka 質shichi 赤aka 越koshi,etsu 足ashi,ashi 路ro,ji 車sha,kuruma 軒ken 輸yu 辺be,nabe 近kin,chika 通tsu
  速soku 運un 遊yu 道do,michi 達date,tatsu 部be,bu 郎ro 都to,miyako 郵yu 酒sake,shu,saka 里sato,ri 野no,ya 金kin,kane,kana
  鈴suzu 銀gin 銭sen 鉄tetsu 鏡kyo,kagami 長naga,cho 門mon,kado 関seki,kan 阪saka,han 阿a 院in 険ken 雪yuki 電den 青ao,sei
  静shizu 音oto,on 預yo 風kaze,fu 食shoku 飯ii,han 館kan,tate 餃gyo 首shu 香ka,ko 馬ba,uma 駅eki 駐chu 髪hatsu,kami
  高taka,ko 魚uo,gyo 鳥tori,cho 鶴tsuru 鹿ka,shika 麺men 黒kuro 龍ryu
  潟gata,kata 茨ibara 栃tochi 群gun 玉tama,gyoku 梨nashi 岐gi 阜fu 知chi 重e,ju 滋shi 賀ga,ka 庫go,ko 歌ka,uta 取tori 徳toku
  媛hime 沖oki 縄nawa 箱hako 熱ata,netsu 鎌kama 軽karu 草kusa,so 豆zu,mame 別betsu,be 府fu,pu 布fu,nuno 郷go,sato 飛hi 騨da
  湖ko 谷ya,tani 座za 袋bukuro,fukuro 羽ha,hane,wa 浅asa 中naka,chu 祥jo,sho 比hi 温on 泉sen,izumi 鬼ki,oni 怒nu 嵐arashi
  伏fushi 見mi 尾o,bi 修shu 善zen 那na 須su 雲un,kumo 鳴naru 能no 宇u 葛katsu 飾shika 錦nishiki 糸ito 両ryo 表omote 参san 官kan
  由yu 丘oka
`
    .trim()
    .split(/\s+/)
    .map((entry) => [entry[0], entry.slice(1).split(',')]),
)
