namespace Pexa.Common.Character;

/// <summary>Movement settings that all characters of a world share: gravity, and how they probe their
/// surroundings.</summary>
public sealed class MovementRules
{
    const string File = "tables/movement.json";

    public Vector3 Gravity;
    public CheckersPresets Checkers;

    public static MovementRules Read(ContentFolder content, EnumNamesBlob names) =>
        new AuthoredJson(GameConverters.For(names)).Read<MovementRules>(content, File);

    /// <summary>Adds the settings to a world. Without them, characters fall at the wrong speed and find neither walls
    /// nor ledges.</summary>
    public void AddTo(World world)
    {
        world.SetSingleton(new PhysicsStep { Gravity = Gravity });
        world.SetSingleton(Checkers);
    }
}
