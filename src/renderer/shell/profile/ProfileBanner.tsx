import type { ReactNode } from 'react';
import type { Id } from '../../../domain/records.ts';
import { profileBannerBackground } from './profile-colors.ts';
import './profile.css';

interface ProfileBannerProps {
  color: string;
  /** In pixels; a picture has its own. */
  height: number;
  image?: Id | null;
  /** Buttons in its corner. */
  children?: ReactNode;
}

/** Of a banner with a picture: width to height. */
export const PROFILE_BANNER_ASPECT = 5 / 2;

export const ProfileBanner = ({ color, height, image, children }: ProfileBannerProps) => (
  <div
    className="profile-banner"
    style={{
      background: profileBannerBackground(color, image),
      ...(image ? { aspectRatio: PROFILE_BANNER_ASPECT } : { height }),
    }}
  >
    {children}
  </div>
);
