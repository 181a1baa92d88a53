namespace Pexa.Meta.PresentationModels;

/// <summary>A reward in short: how many, and the path of its icon.</summary>
public sealed partial record RewardIndicatorModel(int Amount, string Icon);
