import { asking } from '../core/screens';

export const screens = {
  AdminDashboardScreen: asking(() => import('./AdminDashboardScreen'), '/v1/admin/overview.php?brief=1'),
  CelebrationCard: () => import('./CelebrationCard'),
  ContentAccessRequestsPage: asking(
    () => import('./ContentAccessRequestsPage'),
    '/v1/content_access/index.php?action=pending',
  ),
  HomeScreen: () => import('./HomeScreen'),
  NetworkStatsScreen: asking(() => import('./NetworkStatsScreen'), '/v1/network/stats.php'),
  RecognitionWallPage: asking(() => import('./RecognitionWallPage'), '/v1/recognition/list.php?period=day'),
};
