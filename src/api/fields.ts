/** Fields of a reply: each may be missing or null. */
export type Loose<Fields> = { [Field in keyof Fields]?: Fields[Field] | null }
export type Texts<Field extends string> = Loose<Record<Field, string>>

/** Numbers that may also come as text. A cleared field is an empty text. */
export type Figures<Field extends string> = Loose<Record<Field, number | string>>
