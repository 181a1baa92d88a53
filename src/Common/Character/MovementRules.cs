namespace Pexa.Common.Character;

/// <summary>What all characters of a world share: how strongly they fall, and how they feel their way.</summary>
public sealed class MovementRules
{
    const string File = "tables/movement.json";

    public Vector3 Gravity;
    public CheckersPresets Checkers;

    public static MovementRules Read(ContentFolder content, EnumNamesBlob names) =>
        new AuthoredJson(GameConverters.For(names)).Read<MovementRules>(content, File);

    /// <summary>Without this, characters neither fall as they should nor find walls and ledges.</summary>
    public void AddTo(World world)
    {
        world.SetSingleton(new PhysicsStep { Gravity = Gravity });
        world.SetSingleton(Checkers);
    }
}
