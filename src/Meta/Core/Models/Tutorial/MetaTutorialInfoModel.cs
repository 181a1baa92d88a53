namespace Pexa.Meta.Models.Tutorial;

/// <summary>Whether the lesson on levelling a hero is offered, and for whom.</summary>
public sealed record MetaTutorialInfoModel(bool Available, int HeroId);
