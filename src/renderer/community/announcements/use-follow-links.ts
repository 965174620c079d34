import { useEffect, useState } from 'react';
import type { FollowLink, Id } from '../../../domain/records.ts';
import { apiErrorText, communityApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../../shell/kit/index.ts';

interface Links {
  channelId: Id;
  list: readonly FollowLink[];
}

/**
 * Who follows a channel, or whom it follows: nothing before the first answer, none when there is no answer. Another
 * `version` loads them again.
 */
export function useFollowLinks(channelId: Id, end: 'followers' | 'follows', version?: unknown) {
  const [links, setLinks] = useState<Links>();
  const [removed, setRemoved] = useState(0);
  useEffect(() => {
    let isWanted = true;
    const take = (list: FollowLink[]) => isWanted && setLinks({ channelId, list });
    communityApi[end](channelId).then(take, () => take([]));
    return () => {
      isWanted = false;
    };
  }, [channelId, end, version, removed]);

  const unfollow = async (link: FollowLink) => {
    try {
      const [target, source] =
        end === 'followers' ? [link.channel_id, channelId] : [channelId, link.channel_id];
      await communityApi.unfollow(target, source);
      // Whatever is loading still has it.
      setRemoved((count) => count + 1);
    } catch (error) {
      toast.error(apiErrorText(error, translate('Kaldırılamadı.')));
    }
  };
  return { links: links?.channelId === channelId ? links.list : undefined, unfollow };
}
