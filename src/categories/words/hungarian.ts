import type { LanguageWords } from './leaf-words.ts'

/** Hungarian. */
export const hungarian: LanguageWords = {
  Groceries: `
    elelmiszer, elelmiszerek, szupermarket, elelmiszerbolt, pekseg, bevasarlas, elelmiszervasarlas, hentes,
    zoldseges`,
  'Restaurants & Bars': `
    etterem, ettermek, vendeglatas, etteremben eves, ebed, etelrendeles, hazhozszallitas,
    etkezes hazon kivul, vendeglatohely`,
  'Coffee Shops': 'kavezo, kave, kavezok, cukraszda',
  'Fast Food': 'gyorsetterem, gyorsettermek, gyorsetelek',
  'Alcohol & Bars': 'ital, kocsma, barok, italbolt, szorakozohely, italok',
  'Other Food & Dining': 'etel, etkezes, etelek',
  'Gas & Fuel': 'uzemanyag, benzinkut, tankolas, elektromos toltes, benzinkutak, uzemanyagtolto',
  'Public Transit': `
    tomegkozlekedes, vonat, berlet, busz, kozossegi kozlekedes, bkk, helyi kozlekedes, vonatjegy, villamos`,
  'Ride Share': 'taxizas',
  Parking: 'parkolas, utdij, autopalyadij, parkolasi dij, autopalya',
  'Other Transportation': `
    kozlekedes, jarmu, gepjarmu, autoszerviz, utazas es kozlekedes, szerviz, autofenntartas, gepkocsi,
    kerekpar, autojavitas`,
  Clothing: 'ruhazat, ruha, cipo, ruhazkodas, ruhak, divat',
  Electronics: 'szamitastechnika, muszaki cikk, muszaki cikkek, informatika, elektronikai cikkek, szamitogep',
  'Home Goods': `
    butor, haztartas, lakberendezes, haztartasi gepek, butorok, haztartasi cikkek, haztartasi gep,
    haztartasi eszkozok, otthon es haztartas, lakasfelszereles`,
  'Other Shopping': `
    vasarlas, konyv, jatek, vasarlasok, konyvek, aruhaz, webaruhaz, konyvesbolt, papir iroszer, ekszer,
    jatekok, kartyas fizetes, fizetes kartyaval, bankkartyas fizetes, kartyas vasarlas, online fizetes,
    keszpenzes fizetes, cigaretta, dohany, dohanyaru`,
  Streaming: 'elofizetes, elofizetesek, teve, zene, televizio',
  'Other Entertainment': `
    szorakozas, szabadido, mozi, kikapcsolodas, hobbi, szinhaz, programok, szerencsejatek,
    sport es szabadido, ujsag`,
  'Rent/Mortgage': 'lakber, alberlet, lakashitel, jelzaloghitel, berleti dij, lakasberlet, jelzalog',
  'Other Housing': `
    lakhatas, otthon, kozos koltseg, lakas, haz, lakasfelujitas, felujitas, lakasfenntartas, barkacs, kert,
    ingatlan, tarsashaz, lakaskarbantartas, barkacsolas, tarsashazi kozos koltseg, karbantartas`,
  'Gas & Electric': 'villany, aram, villanyszamla, futes, gazszamla, tavfutes, energiaszolgaltatas',
  Water: 'viz, vizdij, csatornadij, vizszamla',
  'Internet & Cable': 'kabelteve',
  Phone: 'telekommunikacio, telefonszamla, kommunikacio, tavkozles, internet telefon',
  Insurance: `
    biztositas, biztositasok, eletbiztositas, lakasbiztositas, casco, gepjarmu biztositas, kgfb, biztosito,
    autobiztositas, utasbiztositas, egeszsegbiztositas`,
  'Other Bills': `
    rezsi, szamlak, kozuzem, kozuzemi dijak, szamla, rezsikoltseg, kozmu, kozmuvek, szamlafizetes,
    lakhatas es rezsi, lakas rezsi, otthon rezsi, kozuzemi szolgaltatasok, csekkek, kozmuszamlak,
    szolgaltatok, szamla fizetes, fizetesi megbizas`,
  Doctor: 'orvos, korhaz, orvosok, maganorvos, orvosi ellatas, rendelo',
  Pharmacy: 'gyogyszertar, gyogyszer, patika, gyogyszerek',
  Dental: 'fogorvos, fogaszat, fogorvosok',
  'Other Healthcare': `
    egeszseg, egeszsegugy, szemuveg, allatorvos, egeszsegmegorzes, egeszsegugyi kiadasok, szepseg egeszseg,
    szepseg es egeszseg, egeszsegugyi szolgaltatas, optikus, latszeresz, orvos gyogyszer, egeszsegpenztar,
    gyogyaszat`,
  Flights: 'repulojegy, repules, legitarsasag, repulojegyek, legitarsasagok, repulo',
  Lodging: 'szallas, szalloda, szallodak, szallasfoglalas, szallashely, szallashelyek',
  'Other Travel': `
    utazas, nyaralas, utazasok, autoberles, utazasi iroda, udules, kirandulas, utazasi irodak,
    autokolcsonzes`,
  'Gym & Fitness': 'edzoterem, edzes, konditerem, sportolas, sportszerek, sportszer',
  'Hair & Beauty': `
    fodrasz, szepseg, kozmetikum, szepsegapolas, kozmetikus, szepsegszalon, testapolas, kozmetikumok,
    higienia, fodraszat`,
  Childcare: `
    gyerek, gyermek, gyermekfelugyelet, ovoda, bolcsode, gyerekek, gyermekek,
    gyerekekkel kapcsolatos kiadasok, gyermektartas, zsebpenz, bebiszitter, baba, tartasdij, gyermekgondozas`,
  'Bank Fees': `
    bankkoltseg, jutalek, bankkoltsegek, dijak, jutalekok, dij, tranzakcios illetek, kezelesi koltseg,
    hitelkamat, fizetett kamat, keszpenzfelvetel dija, keszpenzfelveteli dij, kamatfizetes, hitelkamatok,
    kamatkiadas, atutalas dija`,
  'Taxes & Government': `
    ado, adok, birsag, illetek, birsagok, jarulekok, kozterhek, buntetes, jarulek, gepjarmuado,
    adobefizetes, onkormanyzat, hivatalos ugyek, illetekek, szja, jovedelemado, szemelyi jovedelemado`,
  'Other Education': `
    oktatas, iskola, tanfolyam, tandij, kepzes, tanulas, tanulmanyok, egyetem, tankonyv, tanfolyamok,
    kulonora, nyelvtanulas`,
  Donations: `
    adomany, adomanyok, jotekonysag, adomanyozas, ajandek es adomany, ajandekok es adomanyok, jotekonykodas,
    ajandek adomany, tamogatas es adomany, egyhaz`,
  Gifts: 'ajandek, ajandekok, karacsony, szuletesnap, virag, ajandekozas',
  'Personal Loan': `
    hitel, torlesztes, hiteltorlesztes, hitelek, kolcson, hiteltorlesztesek, kolcsonok, torlesztoreszlet,
    autohitel, diakhitel, aruhitel, adossag, torlesztoreszletek`,
  'Credit Card Payment': 'hitelkartya, hitelkartyak',
  Wages: 'fizetes, ber, munkaber, jutalom, berek, bonusz, jovedelem munkabol, munkajovedelem',
  'Interest & Dividends': 'kamat, osztalek, kamatjovairas, kamatok, kamatbevetel, osztalekok, hozam, hozamok',
  'Other Income': `
    bevetel, jovedelem, nyugdij, csaladi potlek, visszaterites, bevetelek, visszateritesek, jovairas,
    jovairasok, tamogatas, segely, adovisszaterites, osztondij, gyes, gyed, csed, beerkezo utalas,
    jovedelmek, szocialis juttatas, visszafizetes, eladas, berleti dij bevetel, berbeadas`,
  'Account Transfer': `
    atutalas, atvezetes, utalas, megtakaritas, sajat szamlak kozott, megtakaritasok, atutalasok,
    atvezetesek, sajat szamlak kozotti atvezetes, szamlak kozotti atvezetes, sajat szamla,
    megtakaritasi szamla, penzkuldes, utalasok, szamlak kozti atvezetes, sajat szamlak kozti atvezetes,
    felretett penz, felretetel, sajat szamlak`,
  Withdrawal: 'keszpenz, keszpenzfelvetel, bankautomata, penzfelvetel, keszpenzkifizetes',
  'Other Investments': `
    befektetes, befektetesek, reszveny, megtakaritas es befektetes, megtakaritas befektetes,
    megtakaritasok es befektetesek, nyugdijpenztar, allampapir, ertekpapir, reszvenyek, allampapirok,
    lakastakarek, ertekpapirok, befektetesi alap, befektetesi alapok, kriptovaluta, nyugdijbiztositas,
    lakastakarekpenztar, nyugdij elotakarekossag, nyugdij megtakaritas`,
}
