import type { LanguageWords } from './leaf-words.ts'

/** Portuguese, of Portugal. */
export const portuguese: LanguageWords = {
  Groceries: 'mercearia, alimentacao, padaria, talho, compras do mes',
  'Restaurants & Bars': `
    restauracao, comer fora, refeicoes fora, jantar fora, almocos, comida ao domicilio,
    refeicoes fora de casa, alimentacao fora de casa, jantar, bares & restaurantes`,
  'Coffee Shops': 'cafetaria, pastelaria',
  'Alcohol & Bars': 'bebidas alcoolicas, vida noturna',
  'Other Food & Dining': 'refeicoes',
  'Gas & Fuel': 'combustivel, combustiveis, gasoleo, abastecimento, carregamento eletrico',
  'Public Transit': 'comboio, autocarro, passe social, passe mensal',
  'Ride Share': 'tvde',
  Parking: 'estacionamento, portagem, portagens',
  'Other Transportation': 'automovel, carro, veiculo, oficina, mobilidade',
  Clothing: 'roupa, vestuario, calcado, sapatos',
  Electronics: 'eletronica, computadores, equipamento informatico',
  'Home Goods': `
    moveis, eletrodomesticos, decoracao, artigos para o lar, equipamento domestico, equipamento para casa,
    artigos para casa`,
  'Gifts & Novelties': 'florista, cartao presente, vale presente, lembrancas',
  'Other Shopping': `
    livros, livraria, brinquedos, papelaria, joalharia, lojas, tabaco, centros comerciais,
    artigos de desporto`,
  Streaming: 'televisao, subscricoes, subscricao, assinaturas',
  'Events & Concerts': 'espetaculos, bilhetes, museus, festivais',
  Gaming: 'jogos, videojogos, apostas, lotaria, raspadinhas',
  'Other Entertainment': 'lazer, entretenimento, tempos livres, diversao, passatempos, saidas',
  'Rent/Mortgage': `
    credito habitacao, credito a habitacao, aluguer de casa, prestacao da casa, renda da casa,
    emprestimo habitacao, prestacao casa, arrendamento, emprestimo a habitacao, juros credito habitacao,
    juros do credito habitacao`,
  'Home Maintenance': `
    jardinagem, jardim, obras, manutencao da casa, reparacoes domesticas, remodelacao, limpeza domestica,
    empregada domestica, ferragens`,
  'Other Housing': 'habitacao, lar, moradia, imoveis, despesas domesticas',
  'Gas & Electric': 'eletricidade, aquecimento, gas & eletricidade, conta da luz',
  Water: 'conta da agua',
  'Internet & Cable': 'televisao & internet, tv por cabo',
  Phone: 'telefone, telemovel, telecomunicacoes, comunicacoes, telemoveis',
  'Trash & Recycling': 'lixo, residuos, taxa de residuos',
  'Other Bills': 'contas, despesas fixas, faturas, servicos publicos, pagamento de servicos',
  Doctor: 'consultas, hospitais',
  Dental: 'medicina dentaria',
  Vision: 'oculos, oftalmologista',
  'Other Healthcare': 'saude, despesas medicas, bem estar',
  Flights: 'voo, passagens aereas, bilhetes de aviao, aviao, companhias aereas',
  Lodging: 'alojamento, hoteis, hospedagem, estadia',
  'Other Travel': 'viagem, viagens, ferias, aluguer de carro, aluguer de automoveis, rent a car',
  'Gym & Fitness': 'ginasio, desporto',
  'Hair & Beauty': 'cabeleireiro, beleza, barbeiro, perfumaria',
  'Other Personal Care': 'cuidados pessoais, cuidado pessoal, lavandaria',
  'Professional Services': `
    advogado, contabilista, servicos profissionais, contabilidade, consultoria, servicos juridicos,
    servicos financeiros`,
  Childcare: 'criancas, filhos, infantario, jardim de infancia, pensao de alimentos, mesada',
  'Other Services': 'servicos, correios, mudancas',
  'Bank Fees': `
    comissoes, comissao, despesas bancarias, taxas bancarias, manutencao de conta, juros pagos, encargos,
    juros & comissoes, juros devedores, juros de credito, juros de creditos, juros de emprestimo,
    juros de emprestimos, juros emprestimo, juros & multas, juros de mora`,
  'Taxes & Government': `
    imposto, taxas, financas, seguranca social, irs, imi, iuc, estado, coimas, autoridade tributaria,
    selo do carro`,
  Tuition: 'propinas, mensalidade escolar',
  'Other Education': `
    educacao, formacao, escola, estudos, universidade, livros escolares, ensino, explicacoes`,
  Donations: 'doacao, doacoes, caridade, solidariedade',
  Gifts: 'presente, prendas, natal, aniversarios, ofertas',
  'Car Payment': `
    credito automovel, prestacao do carro, financiamento automovel, prestacao carro, emprestimo automovel`,
  'Student Loan': 'emprestimo estudantil, credito estudante, credito universitario',
  'Personal Loan': `
    emprestimo, prestacao, prestacoes, financiamento, reembolso de emprestimo, reembolso de emprestimos,
    devolucao de emprestimo`,
  'Credit Card Payment': `
    cartao de credito, pagamento cartao de credito, pagamento do cartao de credito, cartoes de credito,
    pagamento de cartao de credito, pagto cartao credito, pagto cartao de credito, pagamento cartao credito`,
  Wages: 'ordenado, vencimento, subsidio de ferias, subsidio de natal, remuneracao',
  'Interest & Dividends': 'juros, rendimentos de capital, mais valias',
  'Other Income': `
    rendimento, receita, pensao, devolucoes, pensoes, rendas recebidas, transferencias recebidas, devolucao,
    vendas, reforma & pensao, pensao & reforma, reformas & pensoes, pensoes & reformas, pensao de reforma`,
  'Account Transfer': 'poupanca, entre contas, conta poupanca, deposito, deposito a prazo',
  Withdrawal: 'levantamento, numerario, dinheiro, multibanco, caixa automatico',
  'Other Investments': `
    poupanca & investimento, acoes, ppr, fundos, plano poupanca reforma, criptomoedas,
    certificados de aforro, titulos`,
}
