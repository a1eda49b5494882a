import { get, post, request } from '@/signin/request'
import { upload } from '@/signin/upload'

const path = '/system/user/profile'

/** The user's own profile. Fields without a place on the screen are sent back unchanged. */
export interface UserProfile {
  nickName?: string
  phonenumber?: string
  email?: string
  /** "0" male, "1" female. */
  sex?: string
}

export const fetchUserProfile = () => get<UserProfile>(path)

export const updateUserProfile = (data: UserProfile) => request({ url: path, method: 'PUT', data })

export const updatePassword = (data: { oldPassword: string; newPassword: string }) =>
  request({ url: `${path}/updatePwd`, method: 'PUT', data })

export const uploadAvatar = (file: File) => upload({ url: `${path}/avatar`, name: 'avatarfile', file })

export const updateUserBasicInfo = (data: { avatar: string }) =>
  post('/vexor-system/zentrik/user/updateUserBasicInfo', data)
