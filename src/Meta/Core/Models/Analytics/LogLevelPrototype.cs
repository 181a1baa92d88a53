namespace Pexa.Meta.Models.Analytics;

/// <summary>The types of events that are sent for players with a log level.</summary>
public sealed record LogLevelPrototype(int Id, int[] Events);
