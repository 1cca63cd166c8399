import type { LanguageWords } from './leaf-words.ts'

/** What Portuguese says otherwise in Brazil. */
export const brazilianPortuguese: LanguageWords = {
  Groceries: `
    hortifruti, acougue, compras do mercado, feira livre, atacadista, atacado, atacarejo,
    compras de mercado, emporio`,
  'Restaurants & Bars': `
    lanchonete, delivery, bares & restaurantes & delivery, pedidos de comida, refeicao, bares & lanchonetes,
    lanches, churrascaria, entrega de comida, alimentacao fora, marmita, jantares, comida delivery`,
  'Fast Food': 'lanche rapido, hamburgueria, refeicoes rapidas',
  'Alcohol & Bars': 'boteco, balada, cerveja, adega, cervejaria',
  'Other Food & Dining': 'alimentacao geral, comes & bebes, alimentacao em geral',
  'Gas & Fuel': 'etanol, alcool & gasolina, recarga de veiculo eletrico, recarga veiculo eletrico',
  'Public Transit': `
    onibus, trem, bilhete unico, passagem de onibus, passagens de onibus, vale transporte, passagem onibus`,
  'Ride Share': `
    aplicativos de transporte, transporte por aplicativo, apps de transporte & taxi, corridas de aplicativo,
    carona`,
  Parking: 'pedagio, zona azul, tag de pedagio, tag pedagio',
  'Other Transportation': `
    automotivo, mecanica, licenciamento, autopecas, lava jato, manutencao veicular, servicos automotivos,
    bicicleta, pecas automotivas`,
  Clothing: 'bolsas & acessorios, loja de roupas',
  Electronics: 'eletronicos, eletroeletronicos, computador',
  'Home Goods': `
    utilidades domesticas, cama mesa & banho, itens para casa, produtos de limpeza, material de limpeza,
    artigos do lar, cama mesa banho, casa & decoracao, eletros, itens de casa, utensilios`,
  'Other Shopping': 'presentes & compras, joias, joalheria, varejo, artigos esportivos, tabacaria',
  Streaming: 'servicos digitais, servicos de assinatura, aplicativos',
  'Other Entertainment': 'ingressos, recreacao, passeios, festas, diversoes, clube',
  'Rent/Mortgage': `
    aluguel, financiamento imobiliario, prestacao do imovel, financiamento da casa,
    financiamento habitacional, alugueis, financiamento do imovel, prestacao do apartamento,
    financiamento casa, credito imobiliario, prestacao imovel, financiamento do apartamento`,
  'Other Housing': `
    reforma da casa, material de construcao, faxina, diarista, apartamento, imovel, residencia, faxineira,
    materiais de construcao, manutencao residencial, reparos`,
  'Gas & Electric': 'conta de luz, gas de cozinha, conta de energia, gas encanado, botijao, conta de gas',
  Water: 'conta de agua, saneamento',
  'Internet & Cable': `
    tv por assinatura, tv a cabo, banda larga, tv por assinatura & internet, tv assinatura`,
  Phone: 'conta de celular, conta de telefone, conta do celular',
  Insurance: 'plano de saude, plano odontologico, convenio, plano saude, seguradora',
  'Other Bills': 'boleto, servicos essenciais, despesas da casa & contas',
  Pharmacy: 'drogaria',
  'Other Healthcare': 'exames, psicologa, cuidados medicos, otica, psicologia, servicos medicos',
  Flights: 'passagem aerea, passagens de aviao, passagem de aviao',
  Lodging: 'pousada, hospedagens, hotelaria',
  'Other Travel': `
    passagens, aluguel de carro, locacao de veiculos, aluguel de veiculos, locadora de veiculos, passagem,
    locacao de carro`,
  'Gym & Fitness': `
    academia & esportes, esporte, academia de ginastica, ginastica, atividade fisica, pilates & academia,
    musculacao, academia`,
  'Hair & Beauty': 'barbearia, cabelo, manicure, salao, maquiagem, unha, cabelereiro',
  Childcare: 'bercario, escolinha, fraldas, pensao alimenticia, roupas infantis',
  'Bank Fees': `
    tarifa, anuidade, juros & tarifas, cesta de servicos, iof, pacote de servicos, juros cheque especial,
    cheque especial, juros & multas, juros do cartao, servicos bancarios, juros de cartao,
    servicos financeiros & tarifas`,
  'Taxes & Government': `
    iptu, ipva, inss, darf, mei, governo, licenciamento & ipva, previdencia social, receita federal,
    cartorio, orgaos publicos`,
  'Other Education': 'faculdade, material escolar & livros, pos graduacao, livros & cursos, aulas',
  Donations: 'dizimo, igreja',
  Gifts: 'lembrancinhas, datas comemorativas',
  'Personal Loan': 'parcelas, consignado, dividas, parcelamento, crediario, fies, consorcio',
  'Credit Card Payment': `
    fatura do cartao, pagamento de fatura, fatura de cartao de credito, fatura cartao, pagamento do cartao,
    pagamento de fatura de cartao, fatura do cartao de credito, pagamento da fatura, pagamento fatura,
    fatura de cartao, fatura cartao de credito, pagamento fatura cartao, pagamento da fatura do cartao`,
  Wages: `
    decimo terceiro, pro labore, adiantamento salarial, ferias recebidas, plr, contracheque, holerite,
    bonificacao salarial, hora extra, comissoes recebidas & salario`,
  'Interest & Dividends': `
    rendimento da poupanca, rendimentos de investimentos, proventos, rendimento poupanca,
    rendimento de aplicacao, rendimento de aplicacoes, rendimento cdb, rendimento de conta`,
  'Other Income': `
    renda extra, aposentadoria, outras rendas, restituicao, estorno, bolsa familia, aluguel recebido,
    seguro desemprego, renda de aluguel, alugueis recebidos, freelance, outras entradas,
    renda variavel recebida, freela, beneficios, recebimentos, ressarcimento, bolsa de estudos,
    deposito recebido, vale refeicao recebido, auxilio, fgts`,
  'Account Transfer': `
    reserva de emergencia, guardar dinheiro, caixinha, entre contas proprias, cofrinho, aplicacao poupanca,
    conta propria, minhas contas, resgate & aplicacao, resgate`,
  Withdrawal: 'saque, caixa eletronico, especie',
  'Other Investments': `
    aplicacao, aplicacoes, renda fixa, tesouro direto, poupanca & investimentos pessoais, renda variavel,
    previdencia, cdb, bitcoin, consorcios & investimentos, compra de acoes, corretora`,
}
