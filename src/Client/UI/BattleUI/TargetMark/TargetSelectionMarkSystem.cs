using Engine.UI;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Generated;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Shows the target mark on the local hero's target. A new mark has its final look at once; a change of its
/// kind is blended.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class TargetSelectionMarkSystem : HudFeed<TargetMark>
{
    Image _icon = null!;

    protected override void OnConnected()
    {
        _icon = Receiver.Object.Get<Image>()!;
        _icon.Enabled = false;
        Require<TargetSelectionMarkSettings>();
        Require<CamerasListRef>();
        World.Create(new TargetSelectionMarkData());
    }

    protected override void OnUpdate()
    {
        var settings = World.Singleton<TargetSelectionMarkSettings>();
        ref var mark = ref World.Singleton<TargetSelectionMarkData>();
        World.TryGet(World.Query<SelectedTarget, OwnedLocally>().First, out SelectedTarget target);
        if (!target.HasTarget || settings.Find(target.MarkType) is not { } state)
        {
            _icon.Enabled = false;
            mark = default;
            return;
        }
        if (target.MarkType != mark.MarkType)
            mark = mark.MarkType == MarkType.None ? FinalLook(state) : BlendFrom(mark, settings);
        mark.MarkType = target.MarkType;
        mark.Time = Math.Min(mark.Time + DeltaTime, state.Duration);

        _icon.Enabled = true;
        _icon.Color = settings.GetColor(state, mark);
        _icon.Rect.Rotation = new Vector3(0, 0, settings.GetRotation(state, mark));
        _icon.Rect.Position = ScreenPointOf(target.FocusPosition);
    }

    static TargetSelectionMarkData FinalLook(in TargetSelectionMarkState state) =>
        new()
        {
            Enabled = true,
            StartColor = state.Color,
            StartRotation = state.ZRotation,
            Time = state.Duration,
        };

    static TargetSelectionMarkData BlendFrom(in TargetSelectionMarkData mark, TargetSelectionMarkSettings settings)
    {
        var previous = settings.Find(mark.MarkType)!.Value;
        return new()
        {
            Enabled = true,
            StartColor = settings.GetColor(previous, mark),
            StartRotation = settings.GetRotation(previous, mark),
        };
    }

    Vector3 ScreenPointOf(Vector3 point)
    {
        var screen = Receiver.Stage.Picture.Screen;
        var projected = World
            .Singleton<CamerasListRef>()
            .CamerasList.Brain.OutputCamera.Project(point, screen.X / screen.Y);
        return new Vector3(projected.X * screen.X, (1 - projected.Y) * screen.Y, 0);
    }
}
