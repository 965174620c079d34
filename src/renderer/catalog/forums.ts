/** Texts of `renderer/core/forums` and `renderer/messaging/forums`. */
export const forums = {
  'Gönderiler yüklenemedi.': 'Posts could not be loaded.',
};
