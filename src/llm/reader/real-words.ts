/**
 * English words and first names that lie within a slip of a category's word, a month or a measure, and mean none: "shipping" is
 * no "shopping", Walter no "water".
 */
export const realWords: ReadonlySet<string> = new Set(
  `
  accounted alcoholic aprila augusta averaged averagely avril baber barbed barbel barbet barer barker barter
  bikers brills cabled categoric categorize categorized categorizes catenaries charger chargers charily
  charles chasity cheapness chemise chemism chemistry clarifies clarity cloches clothed clothiers cloths
  clotting clutching coffer coffey conceits concepts concerns concerted concerto concertos concretes converts
  denial dentil dentistry depositor detonated detonations dicing dinging dinning diving dominated dominations
  durations earing easing easting educating educational educative eduction elating electrical electrician
  electrify electronica electrons emulation entrainment eructation evens evocation exceeding excessive
  expansile expansive expensively exploding explosive expressive expulsive extensile extensive extruding
  exudation faintness falling fanlights fatness felled felling fights filed filing filler fillet filleting
  filliping filmed filming flighty frights frilled frilling fulled fulling gamers gamest gamin gamine gamins
  gaping gating gazing governmental hearth heath horsing hosing hostel hostels housed housel hovels insurable
  insurgence intensest interested interknit internat interned internee internees internment interpret largess
  logging longing marco marcy marsh match medial medicable medically medicinal metical mobil mortgaged
  mortgagee mortgagees mortgagor motile nonmember novelettes novelizes nurser nursers packing paring parkin
  parring parsing partaking parting patrol pavements perking persona personable personably personae personage
  personally personalty personas personate personnel petrel phoned planed planer planet plower powder
  precessional preschooler processional processionals profession professionally professions pubic purchaser
  purchasers quartered quartern quarterns quartet salmon saloon saltation satiation schooners scoters scouters
  screaking screaming serviced shared sharer sharpe shipping shooters siltation simmer situations slopping
  slummer smallness smelliest smoothers sopping spreading stallions stationed stationer stationers steaming
  stopping stoppings streaking streamline stressing striating striation striations stropping strumming summed
  summery sumner sumter taxers thickets thrash tickers transacting transactional transactor transactors
  transduction transductions transferals transferase transferees transformation transforms transfuser
  transient transited transition transitions translation translations transmit transmits transpiration
  transpire transported transporter transpose transverse trashy tuitional vacationed vacationer vacationers
  vacationist valuation valuations variation variations vexations vocation vocations wagers waiter walter
  waster watery weekended weekender withdrawn withdraws
`
    .trim()
    .split(/\s+/),
)
