/// <reference types="vite/types/importMeta.d.ts" />

/** The address of a country's flag, by its code in any case, or of the European one ("eu"); null without one. */
export function flagImage(code: string): string | null {
  const name = code.toLowerCase()
  return Object.hasOwn(images, name) ? images[name] : null
}

/** The code of the flag beside an account: a euro account has the European one in every country. */
export function flagForCurrency(currency: string | null | undefined, region?: string | null): string {
  return currency?.toUpperCase() === 'EUR' ? 'eu' : (region ?? '')
}

// The building of the page fills in the addresses, and takes along only the flags named here: one for each region
// that a ledger can be kept in, and the European one. Outside a page there are none.
const files: Record<string, string> = import.meta.env
  ? import.meta.glob(
      [
        '../../../node_modules/flag-icons/flags/4x3/{ae,ar,at,au,bd,be,bg,br,ca,ch,cl,cn,co,cr,cy,cz}.svg',
        '../../../node_modules/flag-icons/flags/4x3/{de,dk,dz,ee,eg,es,et,eu,fi,fr,gb,gh,gr,hk,hr,hu}.svg',
        '../../../node_modules/flag-icons/flags/4x3/{id,ie,il,in,is,it,jo,jp,ke,kr,kw,kz,li,lk,lt,lu}.svg',
        '../../../node_modules/flag-icons/flags/4x3/{lv,ma,mt,mx,my,ng,nl,no,np,nz,pe,ph,pk,pl,pt,qa}.svg',
        '../../../node_modules/flag-icons/flags/4x3/{ro,rs,sa,se,sg,si,sk,th,tn,tr,tw,ua,us,uy,vn,za}.svg',
      ],
      { eager: true, query: '?url', import: 'default' },
    )
  : {}
const images = Object.fromEntries(
  Object.entries(files).map(([file, address]) => [
    file.slice(file.lastIndexOf('/') + 1, -'.svg'.length),
    address,
  ]),
)
