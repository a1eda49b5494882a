/*
 * Holds the role tree that the role call returns and role codes are checked against, and the roles
 * that come with a post.
 */
import type { RoleNode } from '@/api/systemUser'

/**
 * Without further arguments `children` is an empty list, never undefined.
 */
const role = (value: string, title: string, ...children: RoleNode[]): RoleNode => ({ value, title, children })

export const roles = [
  role(
    'parts',
    '备件业务',
    role('stock', '库存管理'),
    role('stock_audit', '库存盘点'),
    role('order', '订货'),
  ),
  role('service', '售后服务', role('reception', '接待'), role('repair', '维修')),
  role('office', '经营管理', role('finance', '财务'), role('report', '报表查看')),
]

/** The roles that belong to posts. */
export const roleOfPost: Record<string, string | undefined> = { P2001: 'stock' }
