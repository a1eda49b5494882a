/** How a reply names its fields: whatever a record lacks is left out, or null. */
export type Loose<Fields> = { [Field in keyof Fields]?: Fields[Field] | null }
export type Texts<Field extends string> = Loose<Record<Field, string>>

/** Numbers that may also come as text, and are an empty text once cleared. */
export type Figures<Field extends string> = Loose<Record<Field, number | string>>
