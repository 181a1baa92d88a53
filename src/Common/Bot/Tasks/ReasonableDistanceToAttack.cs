/*
 * Draws a random attack distance from the interval of the held item. Waking copies the settings
 * into a dictionary, and each update looks up the interval there, raises its lower end if the bot
 * already stands inside it, and writes the result to DistanceToAttack.
 */
using Engine.Hosting;
using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Chooses how near to come to a target before using the held item. A bot that is near enough already doesn't
/// come nearer.</summary>
public sealed class ReasonableDistanceToAttack : ActionBase
{
    public readonly record struct Interval(float Min, float Max);

    const float DefaultAttackDistance = 2;

    readonly Dictionary<int, Interval> _settings = [];

    /// <summary>Distances for the items; those of the game, unless others are given.</summary>
    public AttackDistanceSettings? Settings;
    public SharedEntity Target = new();
    public SharedFloat DistanceToAttack = new();

    protected override void OnAwake()
    {
        // Has to come first, because Btm is reached through the mind that the base sets.
        base.OnAwake();
        Settings ??= Btm.Content.Settings.AttackDistances;
        if (Settings == null)
            Log.Error("[ReasonableDistanceToAttack] settings file is missing, all settings will be default.");
        else
            foreach (var item in Settings.Items)
                _settings[(int)item.Item] = new Interval(item.MinDistance, item.MaxDistance);
    }

    protected override TaskStatus DoTaskUpdate()
    {
        if (!Btm.PickupHeldByCharacter.TryGetValue(OurEntity, out var item))
            return TaskStatus.Failure;
        var (min, max) = IntervalOf(item);
        if (
            Btm.AllPositions.TryGetValue(Target.Value, out var theirs)
            && Btm.AllPositions.TryGetValue(OurEntity, out var ours)
        )
        {
            var distance = Vector3.Distance(theirs, ours);
            // With an interval of 2 to 8, a bot 5 away draws from 5 to 8. Outside the interval, or
            // when a position is unknown, the whole interval is used.
            if (min < distance && distance < max)
                min = distance;
        }
        DistanceToAttack.Value = Btm.Random.NextFloat(min, max);
        return TaskStatus.Success;
    }

    /// <summary>
    /// An item without settings gets the interval from 2 to 2, stored on first use.
    /// </summary>
    Interval IntervalOf(ItemType item) =>
        _settings.TryGetValue((int)item, out var known)
            ? known
            : _settings[(int)item] = new Interval(DefaultAttackDistance, DefaultAttackDistance);
}
