import type { ComponentType } from 'react'
import type { HostRoutes, NextOf, RouteName, Routes } from '../kit/navigation/qor_routes'

export type Page = ComponentType<{ args: unknown }>

interface Feature {
  pages: Record<string, () => Promise<Page>>
  hostRoutes?: HostRoutes<Routes>
  next?: NextOf<Routes>
}

const features = Object.values(import.meta.glob<Feature>('../**/*.routes.ts', { eager: true }))
const table = new Map(features.flatMap(({ pages }) => Object.entries(pages)))

const next: NextOf<Routes> = Object.assign({}, ...features.map((feature) => feature.next))

/** What users usually open from a screen. */
export const nextOf = (name: RouteName): readonly RouteName[] => next[name] ?? []

/** All screens that the host app may open. */
export const hostRoutes: HostRoutes<Routes> = Object.fromEntries(
  features.flatMap((feature) => Object.entries(feature.hostRoutes ?? {})),
)

/** Fetches the code of any feature's screen. */
export async function fetchPage(name: string): Promise<Page> {
  const fetchCode = table.get(name)
  if (!fetchCode) throw new Error(`There is no screen ${name}.`)
  return fetchCode()
}
