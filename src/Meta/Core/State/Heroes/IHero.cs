namespace Pexa.Meta.State.Primitives;

/// <summary>A hero as the rules describe them, whether the player owns them or not.</summary>
public interface IHero
{
    int Id { get; }
    string NameAlias { get; }
    int Rarity { get; }
    int StartLevel { get; }
    int MaxLevel { get; }
    string IconPath { get; }
}
