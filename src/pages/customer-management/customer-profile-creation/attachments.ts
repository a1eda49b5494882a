import { h, toRef } from 'vue'
import { documentGroups, hasServiceScope, type Records } from './records'
import { key } from './rows'
import type { Step } from '@/components/dossier/useWizard'
import { useForm, type Field } from '@/components/form/useForm'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import type { StoredFile } from '@/utils/useUpload'

const taxNote: Field = {
  name: 'taxNote',
  label: key('step6.note.text'),
  kind: 'custom',
  draw: () =>
    h(
      'button',
      { class: 'chip', onClick: () => toast(t(key('step6.messages.openInBrowser'))) },
      t(key('step6.note.link')),
    ),
}

/** Step 6: all documents, including the photos from steps 1 and 2. */
export function useAttachments(records: Records): Step {
  const documents = records.step6Data

  function groupRow({ name, text, max }: (typeof documentGroups)[number], at: number): Field {
    const isAsked = name !== 'afterSalesCommitmentFiles' || hasServiceScope(records)
    const tips = [text === 'legalPersonId' && 'attachments.legalPersonId.sub', 'supportTip']
    return {
      name,
      heading: at ? undefined : key('step6.title'),
      label: key(`step6.attachments.${text}.title`),
      required: isAsked && key(`step6.validation.${name}`),
      tip: tips.flatMap(tip => (tip ? t(key(`step6.${tip}`)) : [])).join(' · '),
      kind: 'files',
      accept: ['image', '.pdf'],
      compress: true,
      max,
      placeholder: key('step6.uploadText'),
      entry: ({ url }: StoredFile) => url,
      storedText: key('common.uploadSuccess'),
    }
  }

  return {
    title: key('steps.attachments'),
    agreed: toRef(documents, 'agreedToTerms'),
    form: useForm<Record<string, unknown>>(
      toRef(documents),
      () => [
        ...documentGroups.flatMap((group, at) => [
          groupRow(group, at),
          group.name === 'taxQualificationFiles' && taxNote,
        ]),
        {
          name: 'agreedToTerms',
          label: '',
          hidden: true,
          rule: () => documents.agreedToTerms !== true && key('step6.validation.agreements'),
        },
      ],
      { toast: true },
    ),
  }
}
