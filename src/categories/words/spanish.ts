import type { LanguageWords } from './leaf-words.ts'

/** Spanish, of Spain. */
export const spanish: LanguageWords = {
  Groceries: `
    alimentacion, supermercado, comestibles, compra supermercado, compras de supermercado, mercado,
    panaderia, carniceria, alimentos, hipermercado, compra semanal, fruteria`,
  'Restaurants & Bars': `
    restaurante, bares & restaurantes, comer fuera, comidas fuera, comida a domicilio, restauracion & ocio,
    cafeterias & restaurantes, tapas, comida fuera de casa, comida para llevar, restauracion, cena, desayuno`,
  'Fast Food': 'comida rapida, hamburgueseria',
  'Alcohol & Bars': 'bares, bebidas alcoholicas, licores, copas, vida nocturna, bodega',
  'Other Food & Dining': 'comida, bebidas, comer & beber',
  'Gas & Fuel': `
    gasolina, combustible, gasolinera, carburante, repostaje, estacion de servicio, gasoil,
    estaciones de servicio, recarga electrica, carga coche electrico`,
  'Public Transit': `
    transporte publico, tren, trenes, autobus, autobuses, tranvia, cercanias, abono transporte`,
  Parking: 'aparcamiento, estacionamiento, peaje',
  'Other Transportation': 'transporte, coche, vehiculo, automovil, taller, talleres, movilidad, itv',
  Clothing: 'ropa, calzado, moda, zapatos, vestimenta, zapateria',
  Electronics: 'electronica, informatica, tecnologia, ordenadores, ordenador',
  'Home Goods': `
    muebles, mobiliario, electrodomesticos, decoracion, menaje, hogar & decoracion, equipamiento del hogar,
    articulos del hogar`,
  'Gifts & Novelties': 'floristeria, flores, tarjeta regalo, recuerdos',
  'Other Shopping': `
    compra, tiendas, libros, libreria, juguetes, papeleria, joyeria, estanco, jugueteria, comercio,
    material deportivo, material de oficina, centros comerciales`,
  Streaming: 'suscripcion, suscripciones, musica, plataformas digitales',
  'Events & Concerts': 'espectaculo, conciertos, eventos, teatro, museos',
  Gaming: 'juegos, videojuegos, apuestas, loteria',
  'Other Entertainment': `
    ocio, entretenimiento, cine, cultura, tiempo libre, diversion, aficiones, pasatiempos, deporte & ocio,
    prensa, revistas, salidas, libros & revistas`,
  'Rent/Mortgage': `
    alquiler, alquileres, hipoteca, cuota hipoteca, prestamo hipotecario, credito hipotecario,
    intereses hipoteca, intereses de hipoteca`,
  'Home Maintenance': `
    reformas, bricolaje, reparaciones del hogar, mantenimiento del hogar, jardineria, ferreteria,
    mantenimiento hogar, servicio domestico, limpieza del hogar, mejoras del hogar`,
  'Other Housing': 'hogar, vivienda, casa, comunidad, inmuebles',
  'Gas & Electric': `
    luz, electricidad, gas & electricidad, energia, calefaccion, gas natural, gas & luz, recibo de la luz,
    agua luz gas`,
  Water: 'agua, recibo del agua, suministro de agua',
  'Internet & Cable': 'television & internet, fibra',
  Phone: 'telefono, movil, telefonia, telecomunicaciones, comunicaciones, moviles',
  'Trash & Recycling': 'basura, tasa de basura, reciclaje',
  Insurance: 'seguro, banca & seguros',
  'Other Bills': `
    suministros, recibos, facturas, hogar & suministros, servicios del hogar, servicios basicos,
    servicios publicos, gastos fijos, domiciliaciones`,
  Doctor: 'medico, hospitales, clinica, doctores',
  Pharmacy: 'farmacia, medicamentos, medicinas, parafarmacia',
  Dental: 'dentista, odontologia, odontologo, clinica dental, ortodoncia',
  Vision: 'optica, gafas, oftalmologo, oculista',
  'Other Healthcare': `
    salud, sanidad, gastos medicos, bienestar, asistencia sanitaria, veterinario, fisioterapia, psicologo,
    fisioterapeuta`,
  Flights: 'vuelo, aerolineas, lineas aereas',
  Lodging: 'alojamiento, hoteles, hoteleria, apartamento vacacional',
  'Other Travel': 'viaje, vacaciones, turismo, alquiler de coche, alquiler de vehiculos, alquiler coche',
  'Gym & Fitness': 'gimnasio, deporte, actividades deportivas',
  'Hair & Beauty': 'peluqueria, belleza, cosmetica, estetica, cosmeticos, perfumeria, barberia',
  'Other Personal Care': `
    cuidado personal, cuidados personales, higiene, lavanderia, tintoreria, aseo, drogueria, masajes`,
  'Professional Services': `
    servicios profesionales, abogado, asesoria, gestoria, notaria, asesor fiscal, servicios juridicos,
    servicios financieros, contabilidad, notario, contador, honorarios`,
  Childcare: `
    ninos, hijos, guarderia, cuidado infantil, canguro, escuela infantil, pension alimenticia, manutencion,
    ninera, pension de alimentos`,
  'Other Services': 'servicios, correos, mensajeria, envios, mudanza',
  'Bank Fees': `
    comision, comisiones, gastos bancarios, mantenimiento de cuenta, banca, banco, gastos financieros,
    cargos bancarios, intereses deudores, intereses pagados, intereses & comisiones, servicios bancarios,
    intereses de prestamos, cuota tarjeta, intereses de prestamo, intereses prestamo,
    intereses del prestamo, intereses tarjeta de credito, intereses de demora, gastos de transferencia,
    gastos transferencia`,
  'Taxes & Government': `
    impuesto, tasas, hacienda, ibi, irpf, multas, seguridad social, administracion publica, iva, tributos,
    autonomos, cuota autonomos, cuota de autonomos, gobierno, administraciones publicas,
    declaracion de la renta, retenciones, impuesto sobre la renta`,
  Tuition: 'matricula, colegiatura, colegio, cuota colegio, tasas universitarias',
  'Other Education': `
    educacion, formacion, estudios, cursos, material escolar, escuela, universidad, libros de texto,
    ensenanza, clases, idiomas, academia de idiomas, academia de ingles`,
  Donations: 'donacion, donaciones, ong, donativos, caridad, obras sociales, iglesia',
  Gifts: 'regalo, navidad, cumpleanos, celebraciones, reyes magos',
  'Car Payment': `
    prestamo coche, prestamo de coche, letra del coche, financiacion coche, renting, prestamo automotriz,
    prestamo vehiculo, credito coche, pago del coche, financiacion del coche, credito automotriz,
    letra coche`,
  'Student Loan': 'prestamo estudiantil, prestamos estudiantiles, prestamo de estudios, credito educativo',
  'Personal Loan': `
    prestamo, creditos, financiacion, devolucion de prestamo, devolucion prestamo, reembolso de prestamo,
    reembolso prestamo`,
  'Credit Card Payment': `
    tarjeta de credito, pago tarjeta de credito, liquidacion tarjeta, pago de tarjeta,
    pago de tarjeta de credito, liquidacion tarjeta de credito, recibo tarjeta, liquidacion tarjeta credito,
    pago tarjeta, pago tarjeta credito, recibo tarjeta de credito`,
  Wages: 'nomina, sueldo, salario, paga extra, ingresos por trabajo',
  'Interest & Dividends': `
    intereses, dividendos, rendimientos, ingresos financieros, ingresos por inversiones, plusvalias,
    ingresos de inversiones`,
  'Other Income': `
    ingreso, reembolso, devolucion, devoluciones, pensiones, prestaciones, prestacion, paro,
    subvenciones, becas, alquileres cobrados, ventas, subsidios, bonificaciones, transferencias recibidas,
    alquiler cobrado, alquiler recibido, alquileres recibidos, ingresos por alquiler`,
  'Account Transfer': `
    transferencia, traspaso, ahorro, entre cuentas, movimientos internos, cuenta de ahorro,
    movimientos entre cuentas, mis cuentas, deposito`,
  Withdrawal: 'efectivo, cajero, reintegro, retirada',
  'Other Investments': `
    inversion, inversiones, ahorro e inversion, ahorro & inversion, ahorros & inversiones, acciones,
    plan de pensiones, planes de pensiones, bolsa, valores, criptomonedas, fondos, plan pensiones,
    aporte pension, aportes pension, aportacion pension`,
}
