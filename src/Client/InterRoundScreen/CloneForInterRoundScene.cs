namespace Pexa.Client.InterRoundScreen;

/// <summary>On what exists for the scene between two rounds alone.</summary>
public struct CloneForInterRoundScene : IComponent;
