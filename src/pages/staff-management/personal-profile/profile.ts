import type { Fields } from '@/components/form/field'
import { t } from '@/locale'

interface ProfileFile {
  id: string
  url: string
  extname: string
  name: string
}
const sampleFile = (id: string): ProfileFile => ({
  id,
  url: '/static/images/id-card.png',
  extname: 'png',
  name: 'id-card.png',
})

/** The fields of a new person. A choice is stored as the index of its option. */
export const newPerson = () => ({
  personCode: '',
  fileLists: ['2', '3', '1'].map(sampleFile),
  personName: '',
  idNumber: '',
  personType: 0,
  phoneNumber: '',
  email: '',
  workingYears: 0,
  education: 0,
  status: 0,
  isEngineer: 0,
  serviceScope: 0,
  abilityLevel: 0,
  serviceRating: 0,
})
export const newAccount = () => ({
  accountCode: '',
  accountTypeIndex: 0,
  organizationIndex: [] as string[],
  positionIndex: [] as string[],
  customerGroupIndex: 0,
  headerIndex: 0,
})
export const newBank = () => ({
  bankCode: '',
  unionPayNo: '',
  fileLists: [] as ProfileFile[],
  bankAccount: '',
})
export const newAttachments = () => ({ idFiles: [] as ProfileFile[], humanFaceFiles: [] as ProfileFile[] })

const key = (name: string) => `staffManagement.${name}`
const hint = (name: string) => key(`placeholder.${name}`)

/** A row with a star. The star is only decoration, since nothing is checked. */
const row = <Name extends string>(name: Name) => ({ name, label: key(`label.${name}`), star: true })

/** A disabled row that only shows its placeholder. */
const idle = <Name extends string>(name: Name) => ({
  ...row(name),
  value: '',
  disabled: true,
  placeholder: hint(name),
})

const select = <Name extends string>(name: Name, values: (string | number)[]) => ({
  ...row(name),
  kind: 'select' as const,
  options: values.map((value, place) => ({ value, label: t(key(`options.${name}.${place}`)) })),
  placeholder: hint(name),
})

const several = <Name extends string>(name: Name) => ({
  ...select(name, ['1', '2', '3']),
  multiple: true,
  separator: ',',
  title: hint(name),
})

/** A file row. Chosen files are not stored; `show` gets a sample picture instead. */
const pictures = <Name extends string>(name: Name, show?: (files: ProfileFile[]) => void) => ({
  ...row(name),
  kind: 'files' as const,
  accept: ['file'],
  maxSize: Infinity,
  upload: false,
  placeholder: key('upload'),
  tip: key('extensions'),
  onChosen: () => show?.([sampleFile('2')]),
})

const three = [0, 1, 2]

export const personFields = (): Fields<ReturnType<typeof newPerson>> => [
  { ...row('personCode'), heading: key('basics'), placeholder: hint('fromIdCard') },
  pictures('fileLists'),
  { ...row('personName'), placeholder: hint('fromIdCard') },
  { ...row('idNumber'), type: 'idcard', placeholder: hint('fromIdCard') },
  select('personType', three),
  { ...row('phoneNumber'), type: 'tel' },
  { ...row('email'), type: 'email' },
  { ...select('workingYears', three), star: false },
  { ...select('education', three), star: false },
  { ...select('status', three), star: false },
  { ...select('isEngineer', [0, 1]), star: false },
  { ...select('serviceScope', three), heading: key('abilities') },
  select('abilityLevel', three),
  select('serviceRating', three),
]

export const accountFields = (): Fields<ReturnType<typeof newAccount>> => [
  { ...row('accountCode'), star: false, required: true, placeholder: hint('accountCode') },
  idle('accountTypeIndex'),
  several('organizationIndex'),
  several('positionIndex'),
  idle('customerGroupIndex'),
  idle('headerIndex'),
]

export const bankFields = (bank: ReturnType<typeof newBank>): Fields<typeof bank> => [
  { ...select('bankCode', ['001', '002', '003', '004', '005']), label: key('bankName') },
  { ...idle('unionPayNo'), star: false },
  pictures('fileLists', files => (bank.fileLists = files)),
  idle('bankAccount'),
]

export const attachmentFields = (form: ReturnType<typeof newAttachments>): Fields<typeof form> => [
  { ...pictures('idFiles', files => (form.idFiles = files)), star: false },
  {
    ...pictures('humanFaceFiles', files => (form.humanFaceFiles = files)),
    star: false,
    tip: `${t(key('extensions'))} ${t(key('facePhoto'))}`,
  },
]
