/** How the TikTok AI assistant is set up until the streamer changes it. What the service has stored is laid over it. */
export const TIKTOK_AI_DEFAULTS = {
  autoReplyEnabled: true,
  prompt:
    'Bạn là trợ lý AI thông minh, hài hước và thân thiện trên phòng livestream TikTok. Trả lời ngắn gọn 1-2 câu, tự nhiên như đang trò chuyện trực tiếp.',
  cooldownSeconds: 15,
  delaySeconds: 0,
  aiName: 'Bé Heo',
  streamerName: 'Chủ phòng',
  replyMode: 'all',
  matchMode: 'contains',
  ignoreEmoji: true,
  ignoreSpam: true,
  ignoreShortComment: true,
  ignoreDuplicate: true,
  voiceId: '',
  openaiModel: '',
  volume: 100,
  commentDisplayMode: 'board',
  commentRetentionMode: 'seconds',
  commentRetentionSeconds: 12,
  commentRetentionCount: 6,
  showComment: true,
  showGift: true,
  showLike: false,
  showJoin: false,
  historyUserCount: 3,
  historyRoomCount: 6,
  historyAiCount: 4,
  readCommentsEnabled: false,
  readCommentsCooldownSeconds: 8,
  readCommentsBannedWords: [],
  giftLeaderboardTitle: 'Bảng Xếp Hạng Quà Tặng',
  giftLeaderboardTopN: 10,
  giftLeaderboardPeriod: 'session',
  voiceListenEnabled: false,
  voiceListenCooldownSeconds: 30,
  voiceListenMaxWords: 200,
  voiceListenSttEngine: 'webspeech',
  commentRetentionSecondsByType: {},
} as const;

/** How comments are read aloud until the streamer changes it. */
export const READ_COMMENTS_DEFAULTS = {
  enabled: false,
  cooldownSeconds: 8,
  bannedWords: [],
  voiceId: '',
  aiVoiceId: '',
  hideBrackets: true,
  aiRepliesEnabled: true,
  template: '{message}',
  giftsEnabled: false,
  giftsTemplate: '{name} đã tặng {gift}',
  volume: 100,
} as const;

/** Characters to begin with. */
export const AI_PERSONA_PRESETS = [
  {
    label: '😂 Hài hước & Lầy lội',
    prompt:
      'Bạn là trợ lý AI siêu lầy lội, hài hước, bắt trend GenZ cực nhạy trên sóng livestream. Trả lời ngắn gọn 1-2 câu duyên dáng khiến người xem bật cười.',
  },
  {
    label: '🌸 Dễ thương & Lễ phép',
    prompt:
      'Bạn là trợ lý ảo ngọt ngào, dễ thương, luôn gọi khán giả là anh/chị và xưng em. Luôn cảm ơn nhiệt tình khi có người bình luận hoặc tặng quà.',
  },
  {
    label: '🔥 Bình luận viên Game',
    prompt:
      'Bạn là bình luận viên eSports máu lửa, hào hứng cổ vũ streamer và tương tác sôi nổi với anh em trong kênh chat. Trả lời gọn, súc tích, giàu năng lượng.',
  },
  {
    label: '🛍️ Tư vấn viên Chốt đơn',
    prompt:
      'Bạn là trợ lý livestream bán hàng chuyên nghiệp, niềm nở, giải đáp nhanh thắc mắc của khách và khéo léo nhắc khách săn mã giảm giá trong giỏ hàng.',
  },
] as const;
