import type { LanguageWords } from './leaf-words.ts'

/** English, with the names that the exports of card issuers and budgeting applications use. */
export const english: LanguageWords = {
  Groceries: `
    groceries, grocery, merchandise and supplies groceries, supermarket, food and groceries, food shopping,
    food shop, food store, food at home, food and household, bakery, butcher, greengrocer,
    convenience store, warehouse clubs, wholesale stores, warehouse stores, cash and carry`,
  'Restaurants & Bars': `
    restaurant, restaurants, dining, dining out, eating out, restaurant bar and cafe, bars and restaurants,
    cafes and restaurants, pubs and restaurants, food delivery, takeaway, takeout, take out, meals out,
    lunch, dinner, meal delivery`,
  'Coffee Shops': 'coffee, cafe, tea',
  'Fast Food': 'fast food, fastfood, junk food, burgers, pizza',
  'Alcohol & Bars': `
    alcohol, bar, pub, liquor, off licence, wine, beer, brewery, breweries, drinks, nightclub, night out,
    nightlife`,
  'Other Food & Dining': 'food, meals, snacks, vending machines, eating and drinking, food and drink',
  'Gas & Fuel': `
    gas, fuel, petrol, gasoline, diesel, gas automotive, auto fuel, car fuel, auto gas, vehicle fuel,
    transportation fuel, ev charging, car charging`,
  'Public Transit': `
    public transport, public transportation, transit, train, bus, buses, subway, metro, tram, rail, railway,
    underground, commute, commuting, ferry, ferries`,
  'Ride Share': 'ride share, rideshare, ride sharing, ride hailing, taxi, taxicab, cab, minicab',
  Parking: 'parking, car park, car parking, tolls',
  'Other Transportation': `
    transport, transportation, auto, automotive, automobile, car, vehicle, motoring, motor,
    service and parts, service and auto parts, motorbike, motorcycle, bicycle, cycling`,
  Clothing: 'clothing, clothes, shoes, apparel, fashion, footwear',
  Electronics: 'electronics, computer, software, gadgets, technology, tech, apps, it services',
  'Home Goods': `
    home goods, furniture, furnishings, home furnishings, household, home supplies, homeware, housewares,
    appliances, home decor, home appliances, kitchenware`,
  'Gifts & Novelties': `
    gifts and novelties, novelties, gift shop, gift card, souvenirs, flowers, florist, greeting cards`,
  'Other Shopping': `
    shopping, merchandise, retail, department store, internet purchase, discount stores, superstores, books,
    bookstore, sporting goods, sports equipment, toys, office supplies, stationery, jewelry, jewellery,
    arts and crafts supplies, baby supplies, pet supplies, pet food, dog food, pet food and supplies,
    pet care, tobacco, specialty stores`,
  Streaming: `
    streaming, subscription, tv, television, music, audio, tv and movies, movies and tv, movies and music,
    movies and dvds, online services, digital media, digital entertainment`,
  'Events & Concerts': 'events, concerts, tickets, theater, theatre, museums, festivals, shows',
  Gaming: 'gaming, games, computer games, gambling, betting, lottery, casino',
  'Other Entertainment': `
    entertainment, leisure, recreation, fun, amusement, arts, culture, cinema, movies, hobby, hobbies,
    going out, lifestyle, attractions, sports and leisure, magazines, newspapers, books and magazines,
    sports and hobbies, sports and recreation`,
  'Rent/Mortgage': 'rent, mortgage, home loan, home rent, housing loan, interest on mortgage',
  'Home Maintenance': `
    home maintenance, home improvement, home repair, diy, home services, house maintenance, garden,
    gardening, home and garden, house and garden, renovation, hardware, home security, house cleaning,
    cleaning, landscaping, lawn care`,
  'Other Housing': `
    housing, home, house, hoa, homeowners association, property, real estate,
    service charge and ground rent, strata, security deposit`,
  'Gas & Electric': `
    electricity, electric, energy, power, gas and electricity, gas bill, natural gas, heating,
    gas and heating, heat, hydro`,
  Water: 'water, sewer',
  'Internet & Cable': 'internet, cable, broadband, wifi, wi fi, home internet, satellite tv, tv licence',
  Phone: `
    phone, mobile, cellphone, cellular, telephone, landline, home phone, phone cable, internet and phone,
    telecom, telecommunications, communications, mobile top up, phone top up`,
  'Trash & Recycling': 'trash, garbage, recycling, rubbish, refuse, waste',
  Insurance: `
    insurance, auto insurance, car insurance, vehicle insurance, motor insurance, health insurance,
    medical insurance, dental insurance, vision insurance, home insurance, house insurance,
    renters insurance, home and renters insurance, property insurance, travel insurance, phone insurance,
    income protection, income protection insurance, income insurance`,
  'Other Bills': `
    bills, utility, utilities, bills and utilities, household bills, home utilities, house bills,
    phone and utilities`,
  Doctor: 'doctor, physician, hospital, primary care, clinic, urgent care',
  Pharmacy: `
    pharmacy, pharmacies, drugstore, drug store, chemist, medicine, medication, prescription,
    health and pharmacy`,
  Dental: 'dental, dentist, orthodontist, orthodontics',
  Vision: 'vision, eyecare, eyes, optician, optical, optometrist, eyewear, contact lenses',
  'Other Healthcare': `
    health, healthcare, medical, wellness, therapy, physiotherapy, counseling, veterinary, veterinarian, vet`,
  Flights: 'flights, airfare, airline, plane tickets, air travel, air fare',
  Lodging: 'lodging, hotel, motel, accommodation, vacation rental, holiday rental',
  'Other Travel': `
    travel, vacation, holiday, trip, tourism, cruise, car rental, rental car, auto rental, car hire,
    vehicle rental, rental car and taxi, travel entertainment`,
  'Gym & Fitness': 'gym, fitness, sport, exercise, yoga, health club, workout',
  'Hair & Beauty': `
    hair, beauty, haircut, hairdresser, salon, barber, cosmetics, nails, makeup, health and beauty`,
  'Other Personal Care': `
    personal care, toiletries, hygiene, grooming, self care, spa, massage, laundry, dry cleaning,
    dry cleaners`,
  'Professional Services': `
    professional services, legal, lawyer, attorney, accounting, accountant, consulting, financial advisor,
    financial services, tax preparation, tax advice, business services, advertising, professional fees`,
  Childcare: `
    childcare, daycare, day care, babysitter, babysitting, nanny, nursery, preschool, kids, children, child,
    baby, pocket money`,
  'Other Services': 'services, postage, shipping, storage, printing, moving',
  'Bank Fees': `
    bank fees, fees, fee, atm fee, bank charge, bank service charges, service fee, service charge,
    late charges, finance charge, interest charge, interest paid, interest expense, fee interest charge,
    interest and fees, overdraft, commission, credit card interest, banking, transfer fee, transfer charge,
    withdrawal fee, cash advance fee, interest charged, interest and charges, interest on loan,
    loan interest, mortgage fee, credit card fee, credit card charge, credit card annual fee,
    safe deposit box, financial institution, cash withdrawal fee, cash withdrawal charge, savings account fee`,
  'Taxes & Government': `
    tax, taxes, income tax, property tax, property taxes, sales tax, car tax, vehicle tax, vat,
    national insurance, medicare, government, fines, licences, licenses, income taxes, income tax payment,
    payroll tax, payroll taxes`,
  Tuition: 'tuition, school fees, school tuition, college, university',
  'Other Education': `
    education, educational, school, books and supplies, textbooks, training, learning, online courses,
    course fees, classes, lessons, kids education, student expenses`,
  Donations: `
    donations, gifts and donations, charity, charities, charitable contributions, giving, church, tithe,
    tithing, religion`,
  Gifts: 'gifts, presents, christmas, birthdays',
  'Car Payment': `
    car payment, auto payment, vehicle payment, car loan, auto loan, auto loan payment, vehicle loan,
    car finance, car lease, auto lease, auto and car loan`,
  'Student Loan': 'student loan, student loan payment, student loan repayment, education loan',
  'Personal Loan': 'loan, line of credit, home equity loan, loan received',
  'Credit Card Payment': `
    credit card payment, credit card, credit card bill, credit card repayment, payment credit,
    payments and credits, card repayment`,
  Wages: `
    wages, salary, salaries, paycheck, paycheque, payroll, bonus, bonuses, employment income, earned income,
    net pay, take home pay`,
  'Interest & Dividends': `
    interest, dividends, savings interest, investment income, capital gains, savings account interest`,
  'Other Income': `
    income, returned purchase, inflow ready to assign, ready to assign, inflow, refund, tax refund,
    tax return, reimbursement, rebate, retirement income, cashback, cash back, rewards, pension, benefits,
    government benefits, social security, child benefit, unemployment, gifts received, revenue, money in,
    sales, alimony received, child support received, rent received, payments received, lottery winnings,
    winnings, rent income`,
  'Account Transfer': `
    transfer, internal transfer, savings, emergency fund, between accounts, own accounts,
    investment transfer`,
  Withdrawal: 'cash, atm, withdrawal, transfer for cash spending',
  'Other Investments': `
    investment, investing, stocks, shares, brokerage, securities, trading, mutual funds,
    savings and investments, retirement, pension contributions, 401k, ira, crypto, cryptocurrency,
    trade commissions, pension plan, pension fund, pension scheme`,
}
