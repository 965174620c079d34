/*
 * Holds one table of the settings pages and draws from it in two ways: drawPage gives the page of
 * an id, and settingsNavGroups gives the list beside it. The pages load lazily, while their titles
 * are imported at once, so the search can find a page whose code hasn't been loaded yet. Labels,
 * keywords and titles stay in Turkish in the table and are translated on each call for the list.
 * Signing out is added after the groups as an action, so it has no page and drawPage doesn't know
 * it.
 */
import {
  Accessibility,
  AppWindow,
  Ban,
  Bell,
  Bot,
  CircleUser,
  Gamepad2,
  Keyboard,
  LogOut,
  type LucideIcon,
  MessageSquare,
  MessageSquarePlus,
  Mic,
  Monitor,
  Palette,
  SlidersHorizontal,
  Smile,
} from 'lucide-react';
import type { ComponentType, ReactNode } from 'react';
import type { TextKey } from '../catalog/index.ts';
import { lazyWithRetry } from '../core/lazy.ts';
import { HOTKEY_ACTIONS } from '../core/hotkeys/index.ts';
import { translate, translateText } from '../core/translate.ts';
import { isNarrowLayout } from '../shell/kit/index.ts';
import type { SettingsNavGroup } from '../shell/settings-frame/index.ts';
import { confirmSignOut } from './confirm-sign-out.ts';
import accountTitles from './pages/account?titles';
import profileTitles from './pages/profile?titles';
import blockedTitles from './pages/PrivacyBlockedPage.tsx?titles';
import emojiTitles from '../community/emoji?titles';
import appearanceTitles from './pages/appearance?titles';
import accessibilityTitles from './pages/AccessibilitySettings.tsx?titles';
import chatTitles from './pages/chat?titles';
import voiceTitles from './pages/voice?titles';
import notificationTitles from './pages/notifications?titles';
import activityTitles from './pages/activity?titles';
import desktopTitles from './pages/desktop?titles';
import advancedTitles from './pages/advanced?titles';
import botTitles from './bots?titles';
import feedbackTitles from './pages/FeedbackPage.tsx?titles';

/**
 * One entry of the table. Adding one is enough to have a page both listed and drawn, since the two
 * functions below read nothing else about it.
 */
interface SettingsPage {
  /**
   * Must be unique, as drawPage takes the first match. Code elsewhere opens pages by it, for
   * example openSettings('notifications') in ServerNotifySettings, so renaming one means changing
   * those calls too.
   */
  id: string;
  /**
   * The Turkish text is itself the key of the translation. It is kept untranslated here and looked
   * up when the list is made, so the table holds no language of its own.
   */
  label: TextKey;
  /**
   * The component, not an element: settingsNavGroups draws it at size 18 and hides it from screen
   * readers, because the label beside it already names the page.
   */
  icon: LucideIcon;
  /** Words that the search finds it by, besides the titles on it. */
  keywords: TextKey;
  /**
   * They are joined to the keywords as search text, after translateText, since they are plain
   * strings and not typed keys. In the test "giriş hassasiyeti" finds the voice page although
   * "giriş" is in neither its label nor its keywords. Without titles a page has just its label and
   * keywords to be found by.
   */
  titles?: readonly string[];
  /**
   * Made once, when the table is built. A lazy component created during a draw would be a new type
   * each time, and React would unmount the page and lose its state.
   */
  Page: ComponentType;
  /**
   * A page without it is listed, as only an answer of false leaves one out. It is asked anew on
   * each call of settingsNavGroups, so the answer may depend on the window or the platform. It
   * governs the list alone: drawPage doesn't ask it.
   */
  isListed?(): boolean;
}

/** In the order of the list. */
const GROUPS: readonly { title: TextKey; pages: readonly SettingsPage[] }[] = [
  {
    title: 'Kullanıcı ayarları',
    pages: [
      {
        id: 'account',
        label: 'Hesabım',
        icon: CircleUser,
        keywords:
          'şifre parola kullanıcı adı hesap iki adımlı doğrulama 2fa kurtarma kodu özel mesaj istek gizlilik e-posta eposta mail doğrulama',
        titles: accountTitles,
        Page: lazyWithRetry(async () => (await import('./pages/account/AccountPage.tsx')).AccountPage),
      },
      {
        id: 'profile',
        label: 'Profilim',
        icon: Palette,
        keywords: 'görünen ad avatar renk profil afiş tema zamir bağlantı steam twitch gif',
        titles: profileTitles,
        Page: lazyWithRetry(async () => (await import('./pages/profile/ProfilePage.tsx')).ProfilePage),
      },
      {
        id: 'blocked',
        label: 'Engellenenler',
        icon: Ban,
        keywords: 'engel engelle engellenen gizlilik sustur',
        titles: blockedTitles,
        Page: lazyWithRetry(async () => (await import('./pages/PrivacyBlockedPage.tsx')).PrivacyBlockedPage),
      },
      {
        id: 'emojis',
        label: 'Emojilerim',
        icon: Smile,
        keywords: 'emoji emote özel kişisel gif çıkartma yükle',
        titles: emojiTitles,
        Page: lazyWithRetry(
          async () => (await import('../community/emoji/EmojiManagerSection.tsx')).EmojiManagerSection,
        ),
      },
    ],
  },
  {
    title: 'Uygulama ayarları',
    pages: [
      {
        id: 'appearance',
        label: 'Görünüm',
        icon: Monitor,
        keywords:
          'dil language english ingilizce türkçe tema koyu grafit oled siyah yumuşak vurgu renk renkleri sunucu rengi kompakt rahat mesaj avatar gizle boşluk grup yazı tipi font onest sistem okunaklı atkinson disleksi satır aralığı yazı boyutu saat 12 24 göreli zaman önce simge boyutu ray ses avatar ölçek yakınlaştırma davet önizleme spotify youtube web site bağlantı',
        titles: appearanceTitles,
        Page: lazyWithRetry(
          async () => (await import('./pages/appearance/AppearanceSettings.tsx')).AppearanceSettings,
        ),
      },
      {
        id: 'accessibility',
        label: 'Erişilebilirlik',
        icon: Accessibility,
        keywords:
          'hareket animasyon rol renkleri yüksek kontrast bağlantı alt çizgi doygunluk renk körlüğü konuşma halkası yeşil mavi sarı kalın çift',
        titles: accessibilityTitles,
        Page: lazyWithRetry(
          async () => (await import('./pages/AccessibilitySettings.tsx')).AccessibilitySettings,
        ),
      },
      {
        id: 'chat',
        label: 'Sohbet',
        icon: MessageSquare,
        keywords:
          'gönder enter ctrl satır yazım denetimi imla sözlük hızlı tepki emoji ten rengi fotoğraf resim sıkıştır dosya kalite',
        titles: chatTitles,
        Page: lazyWithRetry(async () => (await import('./pages/chat/ChatSettings.tsx')).ChatSettings),
      },
      {
        id: 'voice',
        label: 'Ses ve görüntü',
        icon: Mic,
        keywords: 'mikrofon hoparlör kulaklık gürültü yankı bas konuş hassasiyet hi-fi',
        titles: voiceTitles,
        Page: lazyWithRetry(async () => (await import('./pages/voice/VoiceVideoPage.tsx')).VoiceVideoPage),
      },
      {
        id: 'notifications',
        label: 'Bildirimler',
        icon: Bell,
        keywords:
          'masaüstü bildirim ses bahsetme sessize al oyun modu odak sessiz saatler rahatsız etmeyin anahtar kelime özel ses düzeyi gizlilik yayın e-posta özet hatırlatıcı etkinlik',
        titles: notificationTitles,
        Page: lazyWithRetry(
          async () => (await import('./pages/notifications/NotificationSettings.tsx')).NotificationSettings,
        ),
      },
      {
        id: 'activity',
        label: 'Etkinlik gizliliği',
        icon: Gamepad2,
        keywords: 'oyun oynuyor etkinlik durum gizlilik arkadaş müzik spotify dinliyor oyun ekle gizle',
        titles: activityTitles,
        Page: lazyWithRetry(
          async () => (await import('./pages/activity/ActivityPrivacyPage.tsx')).ActivityPrivacyPage,
        ),
      },
      {
        id: 'keys',
        label: 'Tuş atamaları',
        icon: Keyboard,
        keywords: 'kısayol klavye',
        titles: HOTKEY_ACTIONS.flatMap(({ group, label }) => [group, label]),
        Page: lazyWithRetry(async () => (await import('./pages/KeybindSettings.tsx')).KeybindSettings),
        // Asked when the list is made and not when the module loads, so the entry can come and go
        // with the width of the window. An open page is still drawn after the window gets narrow.
        isListed: () => !isNarrowLayout(),
      },
      {
        id: 'windows',
        label: 'Windows uygulaması',
        icon: AppWindow,
        keywords:
          'başlangıç açılış tepsi kapat küçült simge durumu donanım hızlandırma gpu ekran kartı siyah ekran',
        titles: desktopTitles,
        Page: lazyWithRetry(async () => (await import('./pages/desktop/WindowsAppPage.tsx')).WindowsAppPage),
        // The page is about the desktop program, so it is listed only where the bridge on window
        // is present. A test that wants it must put the bridge there before the list is made.
        isListed: () => window.korva !== undefined,
      },
      {
        id: 'advanced',
        label: 'Gelişmiş',
        icon: SlidersHorizontal,
        keywords:
          'geliştirici modu kimlik tanı kayıt sürüm güncelleme eşitle senkron dışa aktar içe aktar yedek',
        titles: advancedTitles,
        Page: lazyWithRetry(async () => (await import('./pages/advanced/AdvancedPage.tsx')).AdvancedPage),
      },
    ],
  },
  {
    title: 'Geliştirici',
    pages: [
      {
        id: 'bots',
        label: 'Botlarım',
        icon: Bot,
        keywords: 'bot jeton api',
        titles: botTitles,
        Page: lazyWithRetry(async () => (await import('./bots/MyBots.tsx')).MyBots),
      },
    ],
  },
  {
    title: 'Destek',
    pages: [
      {
        id: 'feedback',
        label: 'Geri bildirim gönder',
        icon: MessageSquarePlus,
        keywords: 'hata bildir bug öneri fikir istek geri bildirim destek iletişim',
        titles: feedbackTitles,
        Page: lazyWithRetry(async () => (await import('./pages/FeedbackPage.tsx')).FeedbackPage),
      },
    ],
  },
];

/** The page of an id, also when it isn't listed now. */
export function drawPage(id: string | null): ReactNode {
  // Searches the groups as one flat list. For null or an id that no page has, the result is
  // undefined, which React draws as nothing, so a caller needs no check of its own.
  const Page = GROUPS.flatMap(({ pages }) => pages).find((page) => page.id === id)?.Page;
  return Page && <Page />;
}

/** What is listed at this moment. */
export const settingsNavGroups = (): SettingsNavGroup[] => [
  ...GROUPS.map(({ title, pages }) => ({
    title: translate(title),
    items: pages
      .filter(({ isListed }) => isListed?.() !== false)
      .map(({ id, label, icon: Icon, keywords, titles = [] }) => ({
        id,
        label: translate(label),
        icon: <Icon size={18} aria-hidden />,
        keywords: [translate(keywords), ...titles.map((title) => translateText(title))].join(' '),
      })),
  })),
  {
    items: [
      {
        id: 'logout',
        label: translate('Çıkış yap'),
        icon: <LogOut size={18} aria-hidden />,
        keywords: translate('oturum'),
        danger: true,
        onSelect: confirmSignOut,
      },
    ],
  },
];
