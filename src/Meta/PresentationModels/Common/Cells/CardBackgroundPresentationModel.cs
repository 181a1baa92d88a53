/*
 * Carries the numbers that a card's background depends on: a rarity, and for a hero card a
 * prestige too, in records compared by value.
 */
namespace Pexa.Meta.PresentationModels;

public interface ICardBackgroundPresentationModel
{
    int Rarity { get; }
}

public interface IHeroCardBackgroundPresentationModel : ICardBackgroundPresentationModel
{
    int Prestige { get; }
}

public record CardBackgroundPresentationModel(int Rarity) : ICardBackgroundPresentationModel;

public sealed record HeroCardBackgroundPresentationModel(int Rarity, int Prestige)
    : CardBackgroundPresentationModel(Rarity),
        IHeroCardBackgroundPresentationModel;
