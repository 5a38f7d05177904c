const KINDS = { object: 'an object', number: 'a number', boolean: 'a boolean' }

/** A setting of a provider: called without a value it tells the present one. */
export const buildSetting =
  <Settings extends object, Name extends keyof Settings & string>(
    provider: string,
    settings: Settings,
    name: Name,
  ) =>
  (value?: Settings[Name]): Settings[Name] => {
    const type = typeof settings[name] as keyof typeof KINDS
    if (value !== undefined) {
      if (typeof value !== type)
        throw new Error(
          `${provider}.${name} expected ${KINDS[type]} and received '${typeof value}'`,
        )
      settings[name] = value
    }
    return settings[name]
  }
