import { wordsInLine } from './words-in-line.ts'

// Words for a bonus that tell its occasion.
const occasions = `
  prime-noel prime-vacances salario-vacacional subsidio-de-natal subsidio-de-ferias subsidio-natal
  subsidio-ferias vakantiegeld vakantietoeslag lomaraha julegratiale desemberuppbot orlofsuppbot regres
  božićnica božičnica δώρο-χριστουγέννων δώρο-πάσχα επίδομα-αδείας tunjangan-hari-raya thưởng-tết`
const occasionsInside = 'weihnachtsgeld urlaubsgeld weihnachtsgratifikation eindejaarspremie 年终奖 年終獎'

/**
 * Whether a line about pay says that it is a bonus or a 13th salary, in any language that bank files come in. "Prime" and
 * "premium" alone are also parts of what employers are called, and the Vietnamese "thương mại" is a trade.
 */
export const namesBonus = wordsInLine(
  `${occasions} 13th-month 13th-salary 13th-cheque thirteenth-month thirteenth-salary 13-gehalt 13-lohn
  13-monatslohn 13-monatsgehalt gratifikation tantieme gratification interessement 13e-mois 13eme-mois
  treizieme-mois prime-de prime-d prime-annuelle prime-exceptionnelle prime-partage salaire-prime aguinaldo
  gratificacion gratificaciones bonificacion paga-extra pagas-extra paga-extraordinaria prima-de
  sueldo-anual-complementario ptu decimo-terceiro 13-salario 13o-salario plr gratificacao bonificacao
  premio-de premio-di premio-produzione premio-risultato tredicesima quattordicesima 13ma 14ma dertiende-maand
  13e-maand winstuitkering gratiale tulospalkkio boonus preemia premija premia premie odmeny 13-plat 14-plat
  trzynastka trzynasta-pensja nagroda-roczna jutalom bónusz 13-havi prima-salariala al-13-lea-salariu ikramiye
  ikramiyesi премия премии премія сыйақы 13-я-зарплата μπόνους thr gaji-ke-13 gaji-13 tiền-thưởng
  lương-tháng-13 משכורת-13`,
  `${occasionsInside} bonus sonderzahlung prämie praemie бонус 賞与 ボーナス ショウヨ シヨウヨ 상여 보너스 성과급 奖金 獎金 花红 花紅 双薪 雙薪
  โบนัส بونص مكافأة בונוס מענק बोनस বোনাস`,
)

/** Whether a word for a bonus tells its occasion: no other bonus is Urlaubsgeld. */
export const namesOccasion = wordsInLine(occasions, occasionsInside)
