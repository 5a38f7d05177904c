type OrganizationSource = () => object | null | undefined

let source: OrganizationSource = () => null

/** The app model owns the chosen organization; the layers below read its record here. */
export const provideCurrentOrganization = (next: OrganizationSource) => {
  source = next
}

export const getCurrentOrganization = () => source() ?? null
