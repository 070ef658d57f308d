// The world's countries: ISO codes and their English names.

export interface Country {
  /**
   * Two capital letters, the first two characters of a table line. Lookups compare it with
   * upper-cased input, so a lower-case code would never be found.
   */
  code: string;
  /**
   * Three capital letters, at the fourth to sixth character of a line. Where a sports code has the
   * same letters, this one wins, because byAlpha3 adds the table last.
   */
  alpha3: string;
  /** Besides the one that the system knows. */
  otherNames: readonly string[];
}

// One country a line, which is lighter for pages on air than a list of objects. The usual names come from the system; here
// stand the others, and those that have changed since the browser of an older OBS was made.
const table = `
AD AND
AE ARE
AF AFG
AG ATG
AI AIA
AL ALB
AM ARM
AO AGO
AQ ATA
AR ARG
AS ASM
AT AUT
AU AUS
AW ABW
AX ALA
AZ AZE
BA BIH
BB BRB
BD BGD
BE BEL
BF BFA
BG BGR
BH BHR
BI BDI
BJ BEN
BL BLM Saint Barthélemy
BM BMU
BN BRN Brunei Darussalam
BO BOL Bolivia, Plurinational State of
BQ BES Bonaire, Sint Eustatius and Saba
BR BRA
BS BHS
BT BTN
BV BVT
BW BWA
BY BLR
BZ BLZ
CA CAN
CC CCK
CD COD Democratic Republic of the Congo | Congo, The Democratic Republic of the | Congo, Democratic Republic of the
CF CAF
CG COG Republic of the Congo | Congo
CH CHE
CI CIV Ivory Coast
CK COK
CL CHL
CM CMR
CN CHN People's Republic of China
CO COL
CR CRI
CU CUB
CV CPV Cabo Verde
CW CUW
CX CXR
CY CYP
CZ CZE Czechia | Czech Republic
DE DEU
DJ DJI
DK DNK
DM DMA
DO DOM
DZ DZA
EC ECU
EE EST
EG EGY
EH ESH
ER ERI
ES ESP
ET ETH
FI FIN
FJ FJI
FK FLK Falkland Islands (Malvinas)
FM FSM Micronesia, Federated States of
FO FRO
FR FRA
GA GAB
GB GBR Great Britain | United Kingdom of Great Britain and Northern Ireland
GD GRD
GE GEO
GF GUF
GG GGY
GH GHA
GI GIB
GL GRL
GM GMB Republic of The Gambia
GN GIN
GP GLP
GQ GNQ
GR GRC
GS SGS South Georgia and the South Sandwich Islands
GT GTM
GU GUM
GW GNB
GY GUY
HK HKG Hong Kong
HM HMD Heard Island and McDonald Islands
HN HND
HR HRV
HT HTI
HU HUN
ID IDN
IE IRL
IL ISR
IM IMN
IN IND
IO IOT
IQ IRQ
IR IRN Islamic Republic of Iran | Iran, Islamic Republic of
IS ISL
IT ITA
JE JEY
JM JAM
JO JOR
JP JPN
KE KEN
KG KGZ
KH KHM
KI KIR
KM COM
KN KNA Saint Kitts and Nevis
KP PRK Korea, Democratic People's Republic of
KR KOR Korea, Republic of | Republic of Korea
KW KWT
KY CYM
KZ KAZ
LA LAO Lao People's Democratic Republic
LB LBN
LC LCA Saint Lucia
LI LIE
LK LKA
LR LBR
LS LSO
LT LTU
LU LUX
LV LVA
LY LBY
MA MAR
MC MCO
MD MDA Moldova, Republic of
ME MNE
MF MAF Saint Martin (French part)
MG MDG
MH MHL
MK MKD North Macedonia | Macedonia
ML MLI
MM MMR Myanmar | Burma
MN MNG
MO MAC Macao | Macau
MP MNP
MQ MTQ
MR MRT
MS MSR
MT MLT
MU MUS
MV MDV
MW MWI
MX MEX
MY MYS
MZ MOZ
NA NAM
NC NCL
NE NER
NF NFK
NG NGA
NI NIC
NL NLD Netherlands, Kingdom of the
NO NOR
NP NPL
NR NRU
NU NIU
NZ NZL
OM OMN
PA PAN
PE PER
PF PYF
PG PNG
PH PHL
PK PAK
PL POL
PM SPM Saint Pierre and Miquelon
PN PCN Pitcairn
PR PRI
PS PSE State of Palestine | Palestine | Palestine, State of
PT PRT
PW PLW
PY PRY
QA QAT
RE REU
RO ROU
RS SRB
RU RUS Russian Federation
RW RWA
SA SAU
SB SLB
SC SYC
SD SDN
SE SWE
SG SGP
SH SHN Saint Helena | Saint Helena, Ascension and Tristan da Cunha
SI SVN
SJ SJM
SK SVK
SL SLE
SM SMR
SN SEN
SO SOM
SR SUR
SS SSD
ST STP
SV SLV
SX SXM Sint Maarten (Dutch part)
SY SYR Syrian Arab Republic
SZ SWZ Eswatini | Swaziland
TC TCA
TD TCD
TF ATF
TG TGO
TH THA
TJ TJK
TK TKL
TL TLS East Timor
TM TKM
TN TUN
TO TON
TR TUR Türkiye | Turkey
TT TTO
TV TUV
TW TWN Taiwan, Province of China
TZ TZA United Republic of Tanzania | Tanzania, United Republic of
UA UKR
UG UGA
UM UMI United States Minor Outlying Islands
US USA United States of America
UY URY
UZ UZB
VA VAT Holy See (Vatican City State) | Holy See
VC VCT Saint Vincent and the Grenadines
VE VEN Venezuela, Bolivarian Republic of
VG VGB Virgin Islands, British
VI VIR Virgin Islands, U.S.
VN VNM Viet Nam
VU VUT
WF WLF
WS WSM
XK XKX
YE YEM
YT MYT
ZA ZAF
ZM ZMB
ZW ZWE
`;

/**
 * Lines are cut at fixed columns, so each must start with its code and have single spaces after
 * the two codes. "CI CIV Ivory Coast" gives CI, CIV and ["Ivory Coast"]; for "AD AND" the rest is
 * empty, splitting it gives one empty text, and the filter removes that, leaving no other names.
 * The trim takes off the line breaks at both ends of the template, which would otherwise become
 * countries with empty codes. Names are parted by " | " because many contain commas.
 */
export const countryTable: readonly Country[] = table
  .trim()
  .split('\n')
  .map((line) => ({
    code: line.slice(0, 2),
    alpha3: line.slice(3, 6),
    otherNames: line.slice(7).split(' | ').filter(Boolean),
  }));

/** In English. The system takes up to 50 ms to find them: only for countries that came without a code. */
export function countriesByName(): [name: string, code: string][] {
  // Fixed to English, whatever language the system runs in, since the names to be read are
  // English. It is built anew at each call; codeOfName keeps the finished map, so lookups by name
  // pay for it once.
  const usualNames = new Intl.DisplayNames('en', { type: 'region' });
  // Each country gives its usual name first, then its others, all with the same code. A name may
  // come twice, as "North Macedonia" does where the system already uses it; that is harmless in a
  // map, since both lead to MK. The code stands in if the system returns no name.
  return countryTable.flatMap(({ code, otherNames }) =>
    [usualNames.of(code) ?? code, ...otherNames].map((name): [string, string] => [name, code]),
  );
}
