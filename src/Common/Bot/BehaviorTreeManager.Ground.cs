namespace Pexa.Common.Bot;

/// <summary>Keeps bots off ground that gives way. The navigation mesh doesn't know of it, as it never changes.</summary>
partial class BehaviorTreeManager
{
    /// <summary>How far ahead bots look: in metres, and in seconds at their present speed.</summary>
    const float NextStep = 0.8f,
        StoppingTime = 0.2f;

    /// <summary>The squares that bots avoid, with half the length of their sides.</summary>
    public List<(LocalTransform Middle, float Reach)> AvoidedGround { get; } = new(8);

    /// <summary>Turns the stick of a bot that stands on avoided ground to the nearest side, and that of a bot about to
    /// run onto it along its edge. Each bot keeps going round in one direction, so that it comes past. Weak ones don't
    /// notice what they stand on.</summary>
    public Input.Input KeepOffAvoidedGround(Entity character, Input.Input input)
    {
        var motion = CharacterMotions.GetValueOrDefault(character);
        if (!motion.IsGrounded)
            return input;
        var ours = CharacterPositions[character];
        var isWeak = SkillLevels.GetValueOrDefault(character, SkillLevel.Weak) == SkillLevel.Weak;
        foreach (var (middle, reach) in AvoidedGround)
        {
            var ahead =
                new Vector3(input.Direction.X, 0, input.Direction.Y)
                * (NextStep + StoppingTime * motion.Velocity.Horizontal().Length());
            var position = middle.InverseTransformPoint(ours);
            var isOnIt = IsWithin(position, reach);
            // The point halfway keeps the bot from cutting a corner.
            var isAhead =
                IsWithin(middle.InverseTransformPoint(ours + ahead), reach)
                || IsWithin(middle.InverseTransformPoint(ours + ahead / 2), reach);
            if (isOnIt ? isWeak : !isAhead)
                continue;
            var outwards =
                MathF.Abs(position.X) > MathF.Abs(position.Z)
                    ? new Vector3(MathF.Sign(position.X), 0, 0)
                    : new Vector3(0, 0, position.Z < 0 ? -1 : 1);
            var along = new Vector3(outwards.Z, 0, -outwards.X) * (character.Index % 2 * 2 - 1);
            var way = middle.TransformDirection(isOnIt ? outwards : along + outwards * 0.1f);
            input.Direction = Vector2.Normalize(new Vector2(way.X, way.Z));
            input.SetButton(Buttons.Sprint, isOnIt);
        }
        return input;

        static bool IsWithin(Vector3 position, float reach) =>
            MathF.Max(MathF.Abs(position.X), MathF.Abs(position.Z)) < reach;
    }
}
