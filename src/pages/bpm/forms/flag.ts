/** Says yes or no where the backend does, and nothing else. */
export const flag = (value: unknown) => ({ 1: '是', 0: '否' })[String(value)]
