namespace Pexa.Meta.PresentationModels;

/// <summary>Remembers the picture of the gacha machine that was used last. The rewards window shows
/// the prize coming out of that machine.</summary>
public sealed class TurnedMachine
{
    public string ArtPath { get; set; } = "banner/classic";
}
