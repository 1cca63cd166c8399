/**
 * What the months are called in the languages of banks, whole and short, January first. The names are folded and have
 * no points.
 */
export const bankMonthNames: readonly string[] = [
  `jan january januar januari janvier janv enero ene gennaio gen janeiro tammikuu stycznia styczen sty
    sijecanj sij sijecnja leden led ledna januara
    tammi tammikuuta jaanuar jaan janvaris sausis sausio
    ianuarie ian ocak oca gener
    януари јануар јан січень січ січня январь янв января қаңтар қаң
    ιανουαριου ιαν ינואר ינו يناير جانفي มกราคม มค`,
  `feb february februar februari fevrier fevr febrero febbraio fevereiro fev lutego luty lut
    veljaca velj veljace unor uno unora februara
    helmikuu helmi helmikuuta veebruar veebr februaris febr vasaris vasario
    februarie subat sub febrer
    февруари фебруар феб лютии лют лютого февраль февр февраля ақпан ақп
    φεβρουαριου φεβ פברואר פבר فبراير فيفري กุมภาพันธ์ กพ`,
  `mar march marz maerz maart mars marzo marco marca marzec mrt
    ozujak ozu ozujka mart marec brezen bre brezna
    maaliskuu maalis maaliskuuta marts kovas kovo
    marcius marc martie maret mac
    март мар березень бер березня марта наурыз нау
    μαρτιου μαρ מרץ مارس มีนาคม มีค`,
  `apr april avril avr abril abr aprile kwietnia kwiecien kwi
    travanj tra travnja duben dub dubna aprila
    huhtikuu huhti huhtikuuta aprill aprilis balandis balandzio
    aprilie nisan nis
    април апр квітень квіт квітня апрель апреля сәуір сәу
    απριλιου απρ אפריל אפר أبريل أفريل เมษายน เมย`,
  `may mai maj mei mayo maggio mag maio maja
    svibanj svi svibnja kveten kve kvetna
    toukokuu touko toukokuuta maijs geguze geguzes
    majus mayis maig
    маи мај травень трав травня мая мамыр мам
    μαιου μαι מאי مايو ماي พฤษภาคม พค`,
  `jun june juni juin junio giugno giu junho czerwca czerwiec cze
    lipanj lipnja junij cerven cvn cervna juna
    kesakuu kesa kesakuuta juuni junijs birzelis birzelio
    junius iunie iun haziran haz juny
    юни јун червень черв червня июнь июня июн маусым мау
    ιουνιου ιουν יוני يونيو جوان มิถุนายน มิย`,
  `jul july juli juillet juil julio luglio lug julho lipca lipiec lip
    srpanj srpnja julij cervenec cvc cervence jula
    heinakuu heina heinakuuta juuli julijs liepa liepos
    julius iulie iul temmuz tem julai juliol
    юли јул липень лип липня июль июля июл шілде шіл
    ιουλιου ιουλ יולי يوليو جويلية يوليوز กรกฎาคม กค`,
  `aug august augusti aout agosto ago augustus sierpnia sierpien sie
    kolovoz kol kolovoza avgust avg srpen srp srpna augusta
    elokuu elo elokuuta augusts rugpjutis rugpjucio agust agu
    augusztus agustos agustus ogos ogo agost ag
    август авг серпень серп серпня августа тамыз там
    αυγουστου αυγ אוגוסט אוג أغسطس أوت غشت สิงหาคม สค`,
  `sep sept september septembre septiembre setiembre settembre set setembro wrzesnia wrzesien wrz
    rujan ruj rujna septembar zari zar septembra
    syyskuu syys syyskuuta septembris rugsejis rugsejo
    szeptember szept septembrie eylul eyl setembre
    септември септембар сеп вересень вер вересня сентябрь сент сентября қыркүиек қыр
    σεπτεμβριου σεπ ספטמבר ספט سبتمبر شتنبر กันยายน กย`,
  `oct october oktober okt octobre octubre ottobre ott outubro out pazdziernika pazdziernik paz
    oktobar rijen rij rijna oktobra
    lokakuu loka lokakuuta oktoober oktobris spalis spalio
    octombrie ekim eki
    октомври октобар окт жовтень жовт жовтня октябрь октября қазан қаз
    οκτωβριου οκτ אוקטובר אוק أكتوبر ตุลาคม ตค`,
  `nov november novembre noviembre novembro listopada listopad lis
    studeni stu studenoga novembar listopadu novembra
    marraskuu marras marraskuuta novembris lapkritis lapkricio
    noiembrie kasim kas
    ноември новембар нов листопад лист листопада ноябрь нояб ноября қараша қар
    νοεμβριου νοε נובמבר נוב نوفمبر نونبر พฤศจิกายน พย`,
  `dec december dezember dez decembre diciembre dic dicembre dezembro des desember grudnia grudzien gru
    prosinac pro prosinca decembar prosinec prosince decembra
    joulukuu joulu joulukuuta detsember dets decembris gruodis gruodzio
    decembrie aralik ara disember dis desembre
    декември децембар дец грудень груд грудня декабрь дек декабря желтоқсан жел
    δεκεμβριου δεκ דצמבר דצמ ديسمبر دجنبر ธันวาคม ธค`,
]

/** Where the Croatian names mean another month than the Polish and Czech ones: a point after the day tells them. */
export const croatianMonths: ReadonlyMap<string, number> = new Map([
  ['lip', 6],
  ['srp', 7],
  ['lis', 10],
  ['listopad', 10],
  ['listopada', 10],
])
