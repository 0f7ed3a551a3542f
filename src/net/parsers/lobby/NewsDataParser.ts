/*
 * Converts a parsed news record into the item that the carousel and the banners show, building
 * HTML for banners and keeping the plain text for other formats.
 */
import type { News } from './LobbyDataParser.answers';
import { LobbyServices } from '../LobbyServices';

export interface BannerOptions {
  align?: string;
  bannerLink?: string;
  bannerUrl?: string;
}

/** A news item for the carousel and the banners. */
export interface NewsItem {
  id: string;
  newsType: string;
  format: string;
  time: number;
  bannerUrl: string;
  bannerLink?: string;
  shortText?: string | undefined;
}

const FORMAT_BANNER = 'BANNER';

/**
 * A missing time becomes 0. The image address is looked up through LobbyServices at the time of
 * the call.
 */
function parseNewsSingle(news: News, banner: BannerOptions = {}): NewsItem {
  const { id, newsType, format, time = 0, imageId, shortText, bannerLink } = news;
  const bannerUrl = LobbyServices.images.value.getServerAssetUrl(imageId);
  const item = { id, newsType, format, time, bannerUrl };
  // An empty text adds no shortText key.
  if (format !== FORMAT_BANNER) return { ...item, ...(shortText && { shortText }) };
  const { align = 'center' } = banner;
  // Using || lets an empty option fall back to the link of the news.
  const link = banner.bannerLink || bannerLink;
  const image = `<img src="${banner.bannerUrl || bannerUrl}" align=${align}>`;
  // Options change the generated HTML, while the item's own bannerUrl and bannerLink keep the
  // values from the news.
  return { ...item, bannerLink, shortText: `<a href="${link}">${image}</a>` };
}

export const NewsDataParser = { parseNewsSingle };
