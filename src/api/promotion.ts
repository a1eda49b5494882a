/*
 * Requests the ids and names of promotion activities.
 */
import { post } from '@/signin/request'

/**
 * Resolves to a plain array, not a `PageResult`.
 */
export const fetchActivityList = () =>
  post<{ id: string; activityName: string }[]>('/zentrik-promotion/activity/listAll')
