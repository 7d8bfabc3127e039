/*
 * Builds the record of one viewer out of the loose fields of a message. Several values have more
 * than one possible source, so each is given as a list of candidates, with the badges as the last
 * one for both levels.
 */
import { type Fields, fieldsOf, listOf } from '../lib/read.ts';
import { badgesOf, gifterBadgeLevel, hasGuardianBadge, teamBadgeLevel } from './badges.ts';
import type { LiveUser } from './event.ts';
import { firstId, firstPositiveLevel, firstText, nonNegativeInteger } from './message.ts';

/** What tells a viewer apart for good; empty when the message names nobody. */
export function stableUserId(user: Fields): string {
  // The order of the candidates is part of the identity: another order could give a known viewer a
  // new id.
  return firstId(user.id, user.userId, user.secUid, user.uniqueId);
}

/** The viewer of a message. Its own grades come first: on a level-up banner they are the new ones. */
export function readViewer(user: Fields, message: Fields): LiveUser {
  const badges = badgesOf(user);
  // One admin flag of the three is enough for a moderator. For the rank and the follow role below,
  // `??` moves on to the other spelling only at null or undefined, so a 0 stays.
  const attributes = fieldsOf(user.userAttr);
  return {
    id: stableUserId(user),
    name: firstText(user.nickname, user.uniqueId),
    uniqueId: firstText(user.displayId, user.uniqueId),
    avatar: firstText(user.profilePictureUrl, listOf(fieldsOf(user.avatarThumb).urlList)[0]),
    topGifterRank: nonNegativeInteger(user.topGifterRank ?? user.top_gifter_rank),
    gifterLevel: firstPositiveLevel(
      fieldsOf(message.userGradeParam).currentGrade,
      user.gifterLevel,
      user.gifter_level,
      fieldsOf(user.payGrade).level,
      gifterBadgeLevel(badges),
    ),
    teamMemberLevel: firstPositiveLevel(
      fieldsOf(message.fansLevelParam).currentGrade,
      user.teamMemberLevel,
      user.team_member_level,
      fieldsOf(fieldsOf(user.fansClub).data).level,
      fieldsOf(user.fansClubInfo).fansLevel,
      teamBadgeLevel(badges),
    ),
    followRole: nonNegativeInteger(user.followRole ?? user.follow_role, 10),
    isModerator: Boolean(
      attributes.isAdmin || attributes.isSuperAdmin || attributes.isChannelAdmin,
    ),
    isGuardian: hasGuardianBadge(badges),
  };
}
