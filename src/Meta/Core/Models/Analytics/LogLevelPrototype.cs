namespace Pexa.Meta.Models.Analytics;

/// <summary>The types of event that are sent for players of one log level.</summary>
public sealed record LogLevelPrototype(int Id, int[] Events);
