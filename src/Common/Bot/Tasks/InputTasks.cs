/*
 * Presses a button or pushes the stick for one update out of three. SingleInputBase counts the
 * updates and writes the input, and asks its subclass for button and direction only in the middle
 * one. Punch answers with a fixed button, CustomInput according to its Input field.
 */
using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Presses a button once: up, down, up. Meanwhile the bot does nothing else.</summary>
public abstract class SingleInputBase : ActionBase
{
    /// <summary>
    /// Step that the next update will carry out, 0 to 2. Without the reset in OnStart, a task
    /// interrupted right after its press would resume at 2 and succeed without pressing anything.
    /// </summary>
    int _stepNumber;

    protected abstract Buttons InputBtn { get; }
    protected virtual Vector2 InputDir => Vector2.Zero;

    protected override void OnStart() => _stepNumber = 0;

    protected override TaskStatus DoTaskUpdate()
    {
        var step = _stepNumber;
        _stepNumber = (step + 1) % 3;
        var input = new Common.Input.Input();
        if (step == 1)
        {
            input.Buttons = (int)InputBtn;
            input.Direction = InputDir;
        }
        Btm.SetInput(OurEntity, input, HighInputPriority);
        return step == 2 ? TaskStatus.Success : TaskStatus.Running;
    }
}

public sealed class Punch : SingleInputBase
{
    protected override Buttons InputBtn => Buttons.Tap;
}

/// <summary>
/// The numeric values matter: CustomInput casts a random number from 1 upwards to this type, so
/// Random must stay first, at 0. A new member needs a case in ButtonOf and a look at the bounds of
/// that draw.
/// </summary>
public enum InputType
{
    Random,
    Jump,
    Dive,
    CarefullDive,
    Shift,
    Forward,
    Backward,
    Left,
    Right,
}

public sealed class CustomInput : SingleInputBase
{
    public InputType Input;

    protected override Buttons InputBtn =>
        ButtonOf(Input == InputType.Random ? (InputType)Btm.Random.NextInt(1, 9) : Input);

    /// <summary>
    /// The stick's Y is the world's Z, as in Steering.Direction, so Forward means positive Z
    /// whichever way the bot faces.
    /// </summary>
    protected override Vector2 InputDir =>
        Input switch
        {
            InputType.Forward => new Vector2(0, 1),
            InputType.Backward => new Vector2(0, -1),
            InputType.Left => new Vector2(-1, 0),
            InputType.Right => new Vector2(1, 0),
            _ => Vector2.Zero,
        };

    /// <summary>
    /// Random must be resolved before the call, or this throws. A careful dive over an abyss
    /// presses nothing, but the task still runs its three steps and succeeds.
    /// </summary>
    Buttons ButtonOf(InputType input) =>
        input switch
        {
            InputType.Jump => Buttons.Jump,
            InputType.Dive => Buttons.Slide,
            InputType.CarefullDive => IsAbyssAhead() ? Buttons.Empty : Buttons.Slide,
            InputType.Shift => Buttons.Sprint,
            InputType.Forward or InputType.Backward or InputType.Left or InputType.Right => Buttons.Empty,
            _ => throw new NotImplementedException($"{input} is no input of a bot."),
        };

    /// <summary>Whether a dive from here would end where there is no ground.</summary>
    bool IsAbyssAhead() =>
        Btm.AllPositions.TryGetValue(OurEntity, out var position)
        && Btm.CharacterRotations.TryGetValue(OurEntity, out var rotation)
        && !Btm.Ground.Sample(
            position + rotation.Forward() * Btm.DiveLength,
            PathfindingConstants.NavMeshSampleCheckDiveIntoAbyssDistance
        );
}
