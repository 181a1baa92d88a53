namespace Pexa.Meta.PresentationModels;

/// <summary>The machine whose crank was turned last. The next reward of a draw rolls out of it.</summary>
public sealed class TurnedMachine
{
    public string ArtPath { get; set; } = "banner/classic";
}
