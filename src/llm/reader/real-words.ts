import { wordSet } from './reader-words.ts'

/**
 * English words and first names that lie within a slip of a category's word, a month or a measure, and mean none:
 * "shipping" is no "shopping", Walter no "water".
 */
export const realWords: ReadonlySet<string> = wordSet(`
  abound accounted aground alcoholic aprila augusta averaged averagely avril baber balanced balancer
  balancers barbed barbel barbet barer barker barter beatty begirding bikers brills budge budged budges
  cabled categoric categorize categorized categorizes catenaries charger chargers charily charles chasity
  cheapness checkering cheeking chemise chemism chemistry chocking christian christians christmases
  chucking chuckling clarifies clarity cloches clothed clothiers cloths clotting clutching coffer coffey
  conceit conceits concept concepts concern concerns concerted concerto concertos concretes convert
  converts countering courting currant daring denial dentil dentistry depositor detonated detonations
  dicing diner diners dinging dinning diving dominated dominations donner duding duping durations earing
  easing easting educating educational educative eduction elating electrical electrician electrify
  electronica electrons emulation entrainment eructation evens evocation exceeding excessive expanses
  expansile expansive expenders expensively exploding explosive expresses expressive expulsive extensile
  extensive extruding exudation faintness falling fanlights fatness felled felling fights filed filing
  filler fillet filleting filliping filmed filming flighty frights frilled frilling fulled fulling gamers
  gamest gamin gamine gamins gaping gating gazing governmental gutting hearth heath horsing hosing hostel
  hostels housed householder housel hovels hurtle hustled hustler insurable insurgence intensest
  interested interknit internat interned internee internees internment interpret lamest largess latent
  launch laving laxest leading leafing leaking leaning leaping leasing leavening logging longing marche
  marci marco marcy marsh match medals medial medicable medically medicinal metals metical mobil monies
  mortgaged mortgagee mortgagees mortgagor moths motile mouths moves nonmember novelettes novelizes numbed
  nurser nursers outpoints packing paring parkin parring parsing partaking parting patrol pavements
  perking persona personable personably personae personage personally personalty personas personate
  personnel petrel phoned planed planer planet pleas pleased plower powder precessional precious precisest
  preschooler presences presented presenter presenters presently presets presidents prevents previously
  prickliest prissiest priviest processional processionals profession professionally professions pubic
  purchaser purchasers quartered quartern quarterns quartet recept relent repent resent salmon saloon
  saltation satiation sayings scending schooners scoters scouters screaking screaming secund sending
  serviced shared sharer sharpe shavings shipping shooters siltation simmer situations slopping slummer
  smallness smelliest smoothers sopping speeding spindling spreading stallions starvings stationed
  stationer stationers steaming stopping stoppings stored streaking streamline stressing striating
  striation striations stropping strumming summed summery sumner sumter sundae sundas sundry suspending
  taxers thickets thrash tickers transacting transactional transactor transactors transduction
  transductions transferals transferase transferees transformation transforms transfuser transient
  transited transition transitions translation translations transmit transmits transpiration transpire
  transported transporter transpose transverse trashy tuitional vacationed vacationer vacationers
  vacationist valuation valuations variation variations vexations vocation vocations wagers waiter walter
  waster watery weekended weekender withdrawn withdraws
`)
