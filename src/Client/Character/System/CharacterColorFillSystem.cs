using Pexa.Utils.Extensions;

namespace Pexa.Client.Character;

/// <summary>Plays colour effects on bodies, such as the flash of a hit or the glow of a power.</summary>
[InGroup<PresentationGroup>]
[After<KillEffectDestroySystem>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterColorFillSystem : SystemBase
{
    readonly record struct ColorData(
        Vector4 Color,
        float Alpha,
        Vector4 FresnelColor,
        float FresnelPower,
        float FresnelMultiplier
    );

    Query _characters = null!;

    protected override void OnCreate()
    {
        _characters = Query().All<ColorFillComponent, ActualSkinData, LocoStateMachineComponent>();
        Require<WorldContext>();
        Require<ColorFillSingletonStorage>();
        Require<NetworkTime>();
    }

    protected override void OnUpdate()
    {
        ref readonly var presets = ref World.Singleton<ColorFillSingletonStorage>();
        var now = World.Singleton<NetworkTime>().ServerTick;
        var rate = World.Singleton<WorldContext>().SimulationTickRate;
        foreach (var row in _characters)
        {
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (!World.Has<LinkedEntity>(body))
                continue;
            ref var fill = ref row.Get<ColorFillComponent>();
            if (fill.StartTick.IsValid && presets.HasItem(fill.Hash, out var index))
            {
                var state = row.Get<LocoStateMachineComponent>().EntryTimeInState;
                Show(
                    ref fill,
                    body,
                    Evaluate(
                        presets.GetPreset(index),
                        fill.StartTick,
                        now,
                        rate,
                        state.IsValid && fill.StartTick == state
                    )
                );
            }
            else if (fill.Alpha != 0 || fill.FresnelMultiplier != 0 || fill.FresnelPower != 0)
            {
                fill.Alpha = 0;
                fill.FresnelMultiplier = 0;
                fill.FresnelPower = 0;
                World.SetOnParts(body, new DamageFlashMaterialProperty());
                World.SetOnParts(body, new FresnelPower());
                World.SetOnParts(body, new FresnelMultiplier());
            }
        }
    }

    /// <summary>Returns the colours of an effect at the current tick. The first colour blends in, then the effect runs
    /// along its gradient: once, or repeatedly while the character is in the state that started it.</summary>
    static ColorData Evaluate(in ColorFillBlob preset, NetworkTick start, NetworkTick now, int rate, bool inState)
    {
        var blendEnd = start.Add(TimeExtensions.TicksByRate(preset.BlendTime, rate));
        var isNewer = now.IsNewerThan(blendEnd);
        var t = isNewer
            ? now.TicksSince(blendEnd) / (float)rate / preset.LifeTime
            : now.TicksSince(start) / (preset.BlendTime * rate);
        if (isNewer && inState && preset.LoopCurveInStateByLifetime)
            t -= MathF.Floor(t);
        t = float.IsNaN(t) ? 1 : Math.Clamp(t, 0, 1);

        var drop = !inState && preset.LoopCurveInStateByLifetime;
        var color =
            !preset.Fill ? Vector4.Zero
            : isNewer ? preset.FillData.FillGradient.Evaluate(t)
            : preset.FillData.FillGradient.Evaluate(0) * Math.Clamp(preset.FillData.BlendCurve.Evaluate(t), 0, 1);
        var glow = preset.Fresnel && !drop;
        return new ColorData(
            color,
            drop ? 0 : color.W,
            glow ? preset.FresnelData.FresnelColor : default,
            glow ? preset.FresnelData.FresnelPower.Evaluate(t) : 0,
            glow ? preset.FresnelData.FresnelMultiplier.Evaluate(t) : 0
        );
    }

    void Show(ref ColorFillComponent fill, Entity body, in ColorData wanted)
    {
        fill.Updated = !(
            Near(fill.Alpha, wanted.Alpha)
            && Same(fill.Color, wanted.Color)
            && Same(fill.FresnelColor, wanted.FresnelColor)
            && Near(fill.FresnelPower, wanted.FresnelPower)
            && Near(fill.FresnelMultiplier, wanted.FresnelMultiplier)
        );
        if (!fill.Updated)
            return;
        fill.Color = wanted.Color;
        fill.Alpha = wanted.Alpha;
        fill.FresnelColor = wanted.FresnelColor;
        fill.FresnelPower = wanted.FresnelPower;
        fill.FresnelMultiplier = wanted.FresnelMultiplier;
        World.SetOnParts(body, new DamageFlashMaterialProperty { Value = fill.Alpha });
        World.SetOnParts(body, new DamageFlashColorMaterialProperty { Value = fill.Color });
        World.SetOnParts(body, new FresnelColor { Value = fill.FresnelColor });
        World.SetOnParts(body, new FresnelPower { Value = fill.FresnelPower });
        World.SetOnParts(body, new FresnelMultiplier { Value = fill.FresnelMultiplier });

        static bool Near(float a, float b) => EngineMathExtensions.Approximately(a, b);
    }

    static bool Same(Vector4 a, Vector4 b) =>
        EngineMathExtensions.Approximately(a.X, b.X)
        && EngineMathExtensions.Approximately(a.Y, b.Y)
        && EngineMathExtensions.Approximately(a.Z, b.Z)
        && EngineMathExtensions.Approximately(a.W, b.W);
}
