import type { ComponentType } from 'react'
import { NotOpenPage } from './not_open_page'

export type Page = ComponentType<{ args: unknown }>

const features = import.meta.glob<Record<string, () => Promise<Page>>>('../**/*.routes.ts', {
  eager: true,
  import: 'pages',
})
const table = new Map(Object.values(features).flatMap((pages) => Object.entries(pages)))

/** Fetches the code of any feature's screen. */
export async function fetchPage(name: string): Promise<Page> {
  return (await table.get(name)?.()) ?? (NotOpenPage as Page)
}
