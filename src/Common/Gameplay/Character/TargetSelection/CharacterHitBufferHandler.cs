namespace Pexa.Common.Gameplay.Character.TargetSelection;

/// <summary>Records which of the character's contacts in this tick were with another character.</summary>
public static class CharacterHitBufferHandler
{
    public static void Execute(World world, in FrameDataAspect character)
    {
        var mask = 0;
        var hits = character.Hits.Span;
        for (var i = 0; i < hits.Length; i++)
            if (world.Has<Identity>(hits[i].Entity))
                mask |= 1 << i;
        character.CharacterWallHitComponent.BiteIndex = mask;
    }
}
