import type { LanguageWords } from './leaf-words.ts'

/** What Spanish says otherwise in Latin America. */
export const latinAmericanSpanish: LanguageWords = {
  Groceries: `
    abarrotes, despensa, mandado, almacen, viveres, tienda de abarrotes, abasto, automercado, verduleria,
    minimercado, tienda de conveniencia, autoservicio`,
  'Restaurants & Bars': 'salidas a comer, fondas, antojitos, almuerzos, domicilios, corrientazo, restoranes',
  'Alcohol & Bars': 'antros, licoreria, botilleria, cervezas, trago',
  'Gas & Fuel': 'bencina, grifo, bencineras',
  'Public Transit': `
    colectivo, camion, subte, pasajes de bus, boletos de transporte, locomocion, pasajes transporte`,
  'Ride Share': 'remis, apps de transporte, aplicaciones de transporte',
  Parking: 'cochera, casetas, parqueadero, parqueo, autopistas',
  'Other Transportation': `
    automotriz, mecanico, servicio automotriz, verificacion vehicular, refacciones, repuestos, autopartes,
    llantas`,
  Clothing: 'indumentaria, zapatillas, prendas de vestir, tiendas de ropa',
  Electronics: 'computacion, computadoras, electronicos',
  'Home Goods': `
    articulos para el hogar, linea blanca, enseres, articulos de limpieza, blancos, muebleria,
    articulos de hogar, bazar`,
  'Other Shopping': 'almacenes, multitiendas, kiosco, utiles de oficina',
  Streaming: 'servicios de streaming, membresias, apps & suscripciones',
  'Other Entertainment': `
    diversiones, esparcimiento, recreacion, entretencion, fiestas, panoramas, entretenciones, paseos`,
  'Rent/Mortgage': `
    renta, arriendo, credito hipotecario & arriendo, dividendo hipotecario, arrendamiento,
    credito de vivienda`,
  'Other Housing': `
    departamento, expensas, gastos comunes, administracion del edificio, administracion edificio,
    remodelacion, cuota de mantenimiento, muchacha, tlapaleria, empleada domestica`,
  'Gas & Electric': `
    gas domestico, gas & luz domestica, gas lp, recibo de luz, gas domiciliario, boleta de luz, garrafa,
    cuenta de luz, gas envasado, tanque de gas`,
  'Internet & Cable': 'television por cable, tv de paga',
  Phone: 'celular, recargas, tiempo aire, cuenta celular, minutos & datos',
  Insurance: `
    obra social, prepaga, soat, gastos medicos mayores, isapre, medicina prepagada, fonasa,
    obra social & prepaga`,
  'Other Bills': `
    servicios de la casa, pago de servicios, servicios domiciliarios, servicios & cuentas, boletas, cuentas,
    servicios para el hogar, servicios e impuestos, servicios & recibos, servicios hogar, pagos fijos`,
  Doctor: 'cita medica',
  Pharmacy: 'remedios, botica',
  'Other Healthcare': 'anteojos, lentes, examenes medicos, laboratorio, analisis clinicos, terapias',
  Flights: 'boletos de avion, pasajes aereos, pasajes de avion, tiquetes',
  Lodging: 'hospedaje',
  'Other Travel': `
    renta de autos, alquiler de autos, arriendo de autos, pasajes, renta de coche, alquiler de carro,
    renta de carro, arriendo de vehiculos, paquetes turisticos, viaticos, arriendo auto, renta de vehiculos`,
  'Gym & Fitness': 'club deportivo, clubes deportivos, crossfit',
  'Hair & Beauty': 'corte de pelo, corte de cabello, maquillaje, manicura',
  Childcare: `
    jardin infantil, panales, jardin de ninos, pension alimentaria, cuota alimentaria, sala cuna,
    jardin maternal, colegio & jardin, nana`,
  'Bank Fees': `
    cuota de manejo, anualidad, mantenimiento de tarjeta, cargos por intereses, manejo de cuenta,
    intereses tarjeta, cargos financieros, cargo por servicio, intereses de tarjeta`,
  'Taxes & Government': `
    tenencia, predial, dian, monotributo, afip, contribuciones, tramites, patente, ingresos brutos,
    permiso de circulacion, 4x1000, gmf, rentas municipales`,
  Tuition: 'pension colegio, pension del colegio, pensiones escolares',
  'Other Education': 'capacitacion, ingles, utiles, jardin & colegio, talleres & cursos, pension escolar',
  Donations: 'diezmo, ofrenda, limosna, ayuda social, ayuda humanitaria, ayudas & donaciones',
  Gifts: 'obsequios, aguinaldos & regalos',
  'Personal Loan': 'meses sin intereses, deudas, libranza, avance',
  'Credit Card Payment': `
    abono a tarjeta, resumen tarjeta, pago resumen, pago de la tarjeta, pago de resumen,
    abono tarjeta de credito, tdc, tarjeta credito, resumen de tarjeta`,
  Wages: `
    aguinaldo, quincena, prima de servicios, honorarios recibidos, haberes, remuneraciones, remuneracion,
    jornal`,
  'Interest & Dividends': 'ganancias de inversiones, ganancias de inversion',
  'Other Income': `
    depositos recibidos, jubilacion, reintegros recibidos, plata recibida, jubilaciones, depositos & abonos,
    cesantias, renta recibida, asignacion familiar, changas, asignaciones familiares, arriendos recibidos,
    asignacion universal`,
  'Account Transfer': `
    envio de dinero, apartados, cuentas propias, a otras cuentas, cuenta vista, giros enviados`,
  Withdrawal: 'retiro, extraccion, extracciones',
  'Other Investments': `
    afore, plazo fijo, cetes, cdt, afp, ahorro para el retiro, retiro & afore, apv, fci,
    ahorro voluntario & afp, dolares, compra de dolares, cripto`,
}
