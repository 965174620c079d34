/*
 * Two tables about audit actions: AUDIT_LOOKS gives each action its icon, tone and sentence, and
 * AUDIT_ACTION_FILTERS gives the log page the choices of its action menu. Both hold text keys and
 * not finished texts; the page translates the filter labels when it renders. A new action without
 * a look fails to compile because of the Record type, but the filter list is a plain array and
 * nothing reports a gap there. member_timeout_remove, member_server_unmute and
 * member_server_undeafen have a look but no choice of their own.
 */
import {
  Ban,
  Bot,
  Clock,
  ClockArrowDown,
  Hash,
  HeadphoneOff,
  Headphones,
  type LucideIcon,
  Mic,
  MicOff,
  Settings,
  ShieldCheck,
  Ticket,
  Trash2,
  UserCog,
  UserX,
} from 'lucide-react';
import type { AuditAction } from '../../../domain/records.ts';
import type { TextKey } from '../../catalog/index.ts';

/**
 * The Record below covers the actions known at compile time. An action that arrives at run time
 * may be another, and a plain object also answers to inherited names such as "constructor", so a
 * lookup has to check for an own key first.
 */
export interface AuditLook {
  icon: LucideIcon;
  /**
   * Left out for a neutral entry. Among those with a tone, member_timeout is the one "warn" and
   * the rest are "danger". Not every removal has one: invite_delete and bot_remove are neutral.
   */
  tone?: 'danger' | 'warn';
  /**
   * The placeholders differ by action. {who} is in all of them; {target} is absent from
   * server_update and storage_retention_update; {channel} belongs to the two deletions of messages
   * and attachments; {subject} is whose rights changed in channel_permissions. A key with a new
   * placeholder needs a value wherever the sentence is filled in.
   */
  sentence: TextKey;
}

/** How each action is shown and told. */
export const AUDIT_LOOKS: Record<AuditAction, AuditLook> = {
  member_kick: { icon: UserX, tone: 'danger', sentence: '{who}, {target} adlı üyeyi sunucudan attı' },
  member_ban: { icon: Ban, tone: 'danger', sentence: '{who}, {target} adlı kişiyi yasakladı' },
  member_unban: { icon: Ban, sentence: '{who}, {target} için yasağı kaldırdı' },
  member_timeout: {
    icon: Clock,
    tone: 'warn',
    sentence: '{who}, {target} adlı üyeye zaman aşımı uyguladı',
  },
  member_timeout_remove: {
    icon: ClockArrowDown,
    sentence: '{who}, {target} için zaman aşımını kaldırdı',
  },
  member_disconnect: { icon: MicOff, sentence: '{who}, {target} adlı üyeyi sesten çıkardı' },
  member_roles: { icon: UserCog, sentence: '{who}, {target} adlı üyenin rollerini değiştirdi' },
  role_create: { icon: ShieldCheck, sentence: '{who}, {target} rolünü oluşturdu' },
  role_update: { icon: ShieldCheck, sentence: '{who}, {target} rolünü düzenledi' },
  role_delete: { icon: ShieldCheck, tone: 'danger', sentence: '{who}, {target} rolünü sildi' },
  channel_create: { icon: Hash, sentence: '{who}, {target} kanalını oluşturdu' },
  channel_update: { icon: Hash, sentence: '{who}, {target} kanalını düzenledi' },
  channel_delete: { icon: Hash, tone: 'danger', sentence: '{who}, {target} kanalını sildi' },
  channel_permissions: {
    icon: Hash,
    sentence: '{who}, {target} kanalında {subject} izinlerini değiştirdi',
  },
  message_delete: {
    icon: Trash2,
    tone: 'danger',
    sentence: '{who}, {target} adlı üyenin #{channel} kanalındaki mesajını sildi',
  },
  attachment_delete: {
    icon: Trash2,
    tone: 'danger',
    sentence: '{who}, {target} adlı üyenin #{channel} kanalındaki dosyasını sildi',
  },
  storage_retention_update: {
    icon: Settings,
    sentence: '{who}, eklerin saklama süresini değiştirdi',
  },
  server_update: { icon: Settings, sentence: '{who}, sunucu ayarlarını değiştirdi' },
  invite_create: { icon: Ticket, sentence: '{who}, {target} davetini oluşturdu' },
  invite_delete: { icon: Ticket, sentence: '{who}, {target} davetini iptal etti' },
  bot_add: { icon: Bot, sentence: '{who}, {target} botunu sunucuya ekledi' },
  bot_remove: { icon: Bot, sentence: '{who}, {target} botunu sunucudan çıkardı' },
  member_server_mute: {
    icon: MicOff,
    tone: 'danger',
    sentence: '{who}, {target} adlı üyeyi sunucuda susturdu',
  },
  member_server_unmute: { icon: Mic, sentence: '{who}, {target} için sunucu susturmasını kaldırdı' },
  member_server_deafen: {
    icon: HeadphoneOff,
    tone: 'danger',
    sentence: '{who}, {target} adlı üyeyi sunucuda sağırlaştırdı',
  },
  member_server_undeafen: {
    icon: Headphones,
    sentence: '{who}, {target} için sunucu sağırlaştırmasını kaldırdı',
  },
};

/** What the log can be searched for. */
export const AUDIT_ACTION_FILTERS: readonly { value: AuditAction | ''; label: TextKey }[] = [
  { value: '', label: 'Bütün eylemler' },
  { value: 'member_kick', label: 'Atma' },
  { value: 'member_ban', label: 'Yasaklama' },
  { value: 'member_unban', label: 'Yasak kaldırma' },
  { value: 'member_timeout', label: 'Zaman aşımı' },
  { value: 'member_roles', label: 'Üye rolleri' },
  { value: 'member_disconnect', label: 'Sesten çıkarma' },
  { value: 'role_create', label: 'Rol oluşturma' },
  { value: 'role_update', label: 'Rol düzenleme' },
  { value: 'role_delete', label: 'Rol silme' },
  { value: 'channel_create', label: 'Kanal oluşturma' },
  { value: 'channel_update', label: 'Kanal düzenleme' },
  { value: 'channel_permissions', label: 'Kanal izinleri' },
  { value: 'channel_delete', label: 'Kanal silme' },
  { value: 'message_delete', label: 'Mesaj silme' },
  { value: 'attachment_delete', label: 'Dosya silme' },
  { value: 'storage_retention_update', label: 'Saklama süresi' },
  { value: 'server_update', label: 'Sunucu ayarları' },
  { value: 'invite_create', label: 'Davet oluşturma' },
  { value: 'invite_delete', label: 'Davet silme' },
  { value: 'bot_add', label: 'Bot ekleme' },
  { value: 'bot_remove', label: 'Bot çıkarma' },
  { value: 'member_server_mute', label: 'Sunucuda susturma' },
  { value: 'member_server_deafen', label: 'Sunucuda sağırlaştırma' },
];
