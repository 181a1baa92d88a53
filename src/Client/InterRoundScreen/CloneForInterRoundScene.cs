namespace Pexa.Client.InterRoundScreen;

/// <summary>Marks entities that exist only for the scene between two rounds.</summary>
public struct CloneForInterRoundScene : IComponent;
