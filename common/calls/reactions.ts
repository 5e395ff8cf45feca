/** What flies over a live room. */
export const liveReactions = ['❤️', '🔥', '👏', '🙌', '💎', '🚀', '😂', '🙏', '💯', '🎉'] as const;
