import type { ShopWords } from '../shop-words.ts'

/** How employers call what they pay. Words with marks stand in both spellings: some readers seek them as written. */
export const wages: ShopWords = {
  Wages: `
    payroll, salary, wage, wages, paycheck, direct dep, dir dep, direct deposit, gusto pay US, gehalt, lohn,
    besoldung, salaire, stipendio, nómina ES MX CO PE CL AR UY CR, nomina ES MX CO PE CL AR UY CR, salario,
    salário, ordenado PT, salaris, wedde BE, wynagrodzenie, mzda, lön SE FI, löneutbetalning, lønn, lonn,
    løn DK, lønoverførsel, lonoverforsel, laun IS, palkka, palk EE, munkabér, munkaber, salariu, plača SI,
    atlyginimas, maaş TR, maas TR, зарплата, 給与, 給料, 賞与, キュウヨ, 급여, 월급, 상여금`,
}
