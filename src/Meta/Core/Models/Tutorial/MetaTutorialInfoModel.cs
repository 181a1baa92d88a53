namespace Pexa.Meta.Models.Tutorial;

/// <summary>Whether the tutorial on levelling up a hero is offered, and for which hero.</summary>
public sealed record MetaTutorialInfoModel(bool Available, int HeroId);
