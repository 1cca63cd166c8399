import { aTime } from './month-words.ts'
import type { Rewording } from './rewordings.ts'

const saysOfIt = '^\\s*((?:(?:and|so|but|ok|okay)[\\s,]+)*)(that|it|this|they|those)'

const whatIsSaid =
  " (?!(?:a lot|all|ok|okay|fine|right|good|great|it)\\b)([^?.!,]+?)(?:,? (?:right|correct|yes|no|yeah|isn['’]t it|huh|eh|then))?\\s*\\?+\\s*$"

const somebodySays =
  '^\\s*(?:(?:so|and|ok|okay|ugh)[\\s,]+)*(?:my \\S+|he|she|they) (?:(?:always|just) )?(?:says?|said|thinks?|claims?|reckons?|swears?|keeps saying|complains)(?: that)?'

const whatTheySay =
  '((?:over)?(?:spending|paying) [^.?!,]+?)[\\s.,!?]*(?:(?:is|are) (?:he|she|they|that|it) (?:right|correct|true))?[\\s?!.]*$'

/** How people lead up to a question, and what they put behind it. */
export const talkRewordings: readonly Rewording[] = [
  // "Restaurants a week, more or less" compares nothing.
  [/,\s*(?:more or less|give or take)(?=[\s?.!]*$)/i, ''],
  // "Last one, did I save more?" picks no row.
  [
    /^\s*(?:(?:ok|okay|so|and|one)[\s,]+)*last (?:one|question|thing)(?: for (?:today|now|tonight))?\s*[,:.–-]+\s*(?=(?:how|what|which|where|when|who|did|do|does|am|is|are|was|have|has)\b)/i,
    '',
  ],
  // Whether more is worse depends on what was told: both figures tell it.
  [
    new RegExp(
      `^\\s*(?:(?:and|so|but) )?(?:was|is) (${aTime}) (?:any |even |much )?(?:worse|better)(?=[\\s?.!]*$)`,
      'i',
    ),
    'compared with $1',
  ],
  // "I just got back from vacation, how bad is it?"
  [
    /^\s*(?:(?:so|well|and|ok|okay)[\s,]+)*(?:(?:i|we)(?:['’](?:m|re|ve)| am| are| was| were| have been| have)? |(?=just ))(?:(?:just|only|finally|recently) )*(?:(?:got|came|been) (?:back|home|away)|back|away|home|sick|ill|busy)\b(?![^,.!]*\d)[^?,.!]*[,.!]+\s*(?=(?:so |and |but )*(?:how|what|which|where|when|who|did|do|am|is|are)\b)/i,
    '',
  ],
  // "My husband says I'm spending too much at Target. Is he right?"
  [new RegExp(`${somebodySays} i(?:['’]?m| am) ${whatTheySay}`, 'i'), 'am i $1?'],
  [new RegExp(`${somebodySays} we(?:['’]?re| are) ${whatTheySay}`, 'i'), 'are we $1?'],
  // "That's more than usual, right?", "so it's going up?"
  [new RegExp(`${saysOfIt}['’]?s${whatIsSaid}`, 'i'), '$1is $2 $3?'],
  [new RegExp(`${saysOfIt} (?<verb>is|are|was|were)${whatIsSaid}`, 'i'), '$1$3 $2 $4?'],
  // "My girlfriend wants to know what we pay for utilities"
  [
    /^\s*(?:(?:so|ok|okay|and)[\s,]+)*(?:(?:my|our) (?:\S+ ){1,2}?|(?:he|she|they) )(?:(?:wants?|wanted|needs?) to know|wonders?|asks?|asked|(?:is|are|was|were|keeps?) asking)(?: me| us)?[\s,:]+(?:if |whether )?(?=(?:how|what|when|where|which|who|why|did|do)\b)/i,
    '',
  ],
  // "Got paid yesterday, I think? How much was it?"
  [
    /(?<=[\p{L}\p{N}])[\s,]+(?:right|correct|yeah|i (?:think|guess|believe|bet))\s*\?\s*(?=(?:and |so )?(?:how|what|when|where|which|who|did|do|is|was)\b)/iu,
    '. ',
  ],
  // "Can you check if the car loan went through?"
  [
    /^\s*(?:(?:can|could|would) you |please |let['’]?s )*(?:check|see|confirm)(?: if| whether| that) ((?:my|our|the) (?:\S+ ){1,3}?)(?:went|came) (?=(?:through|out|off|in)\b)/i,
    'did $1go ',
  ],
  // "What's the tip … nvm, which restaurant was it?"
  [
    /^.*\S[\s.,…–-]+(?:nvm|never ?mind|scratch that|forget (?:it|that))[\s,.!…–-]+(?=(?:how|what|which|when|where|who|did|is|are)\b)/i,
    '',
  ],
  // "Whens the next one?"
  [/^((?:(?:and|so|but|ok|okay)[\s,]+)*(?:when|where|who|how))s(?= )/i, '$1 is'],
  // "Could you tell me how much …", "I was wondering what …"
  [
    /^\s*((?:(?:and|so|but|ok|okay)[\s,]+)*)(?:(?:(?:can|could|would|will) you (?:please )?(?:tell me|let me know|say|happen to know)|do you (?:happen to )?know|i(?:['’]m| am| was)? (?:just )?(?:wondering|curious|trying to (?:(?:figure|find|work) out|see|understand))|i(?:['’]d| would) (?:like|love) to know|i want to know|tell me|please)[\s,]+(?:if |whether )?)+(?=(?:how|what|where|when|which|who|why|did|do|is|are|was|were|if|my|our|the)\b)/i,
    '$1',
  ],
  [
    /^\s*(?:(?:can|could|would) you |please )+(?:(?:look up|check|find out) (?=(?:how|what|where|when|which|who|my|the)\b)|(?=(?:show|list|give|compare)\b))/i,
    '',
  ],
  [/[\s,]+(?:pls|plz|please|thx|thanks|thank you|lol|haha+|hehe+|btw)([\s?.!]*)$/i, '$1'],
  // "Clothes, shoes and stuff like that"
  [
    / in general(?=[\s?.!]*$)|,? (?:and|or) (?:(?:stuff|things|all|everything) like (?:that|those)|so on|so forth|the like|(?:all )?that (?:stuff|kind of (?:stuff|thing)))(?=[\s,?.!]|$)|,? etc\b\.?/i,
    '',
  ],
]
