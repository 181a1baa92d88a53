namespace Pexa.Meta.Platform.EventTracker;

/// <summary>The player whose link has brought this player to the game.</summary>
public sealed record ReferrerInfo(long PlayerId, string WorldName);
