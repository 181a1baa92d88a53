using System.Numerics;
using Engine.Animation;
using Engine.Entities;

namespace Engine.Tests;

public class AnimatorTests
{
    static Clip Still(string name, float x, float length = 1, bool loop = true) =>
        new(
            name,
            length,
            loop,
            [0],
            [
                [new BonePose(new Vector3(x, 0, 0), Quaternion.Identity, Vector3.One)],
            ]
        );

    static readonly AnimatorController Controller = new(
        "Test",
        [new ParameterInfo("Speed", ParameterType.Float, 0), new ParameterInfo("Jump", ParameterType.Trigger, 0)],
        [Still("Idle", 0), Still("Run", 10), Still("Jump", 100, 0.5f, false)],
        [
            new ControllerLayer(
                "Base",
                [
                    new AnimatorState(
                        "Ground",
                        new Motion(-1)
                        {
                            Children = [new Motion(0), new Motion(1)],
                            Points = [(0, 0), (8, 0)],
                            BlendX = 0,
                        },
                        []
                    ),
                    new AnimatorState("Air", new Motion(2), [new Transition(0, 0, []) { ExitTime = 1 }]),
                ],
                [new Transition(1, 0.2f, [new TransitionCondition(1, ConditionKind.If, 0)])],
                0
            ),
        ]
    );

    [Theory]
    [InlineData("", 0u)]
    [InlineData("a", 0x550d7456u)]
    [InlineData("abc", 0x32d153ffu)]
    [InlineData("Nobody inspects the spammish repetition", 0xe2293b2fu)]
    public void Names_hash_as_everywhere(string name, uint hash) => Assert.Equal(hash, AnimatorHash.Of(name));

    [Fact]
    public void A_trigger_leads_through_a_blend_and_back_and_a_stored_state_replays_alike()
    {
        var world = new World("Test");
        var entity = world.Create();
        world.AddAnimator(entity, Controller);
        world.Buffer<AnimatorParameter>(entity).SetValue(AnimatorHash.Of("Speed"), 4f);
        Assert.Equal(5, X(0));
        world.Buffer<AnimatorParameter>(entity).SetTrigger(AnimatorHash.Of("Jump"));
        X(1f / 60);
        Assert.False(world.Buffer<AnimatorParameter>(entity)[1].Value.Bool);

        var stored = world.Buffer<AnimatorLayer>(entity)[0];
        var first = Enumerable.Range(0, 60).Select(_ => X(1f / 60)).ToArray();
        Assert.InRange(first[5], 40, 60);
        Assert.Equal(100, first[20], 0.01f);
        Assert.Equal(5, first[59], 0.01f);
        world.Buffer<AnimatorLayer>(entity)[0] = stored;
        Assert.Equal(first, Enumerable.Range(0, 60).Select(_ => X(1f / 60)));

        float X(float delta)
        {
            Animator.Step(
                world.Buffer<AnimatorLayer>(entity),
                world.Buffer<AnimatorParameter>(entity),
                world.Buffer<PlayedClip>(entity),
                delta
            );
            Span<BonePose> pose = stackalloc BonePose[1];
            Animator.Pose(world.Buffer<PlayedClip>(entity).Span, Controller, pose);
            return pose[0].Position.X;
        }
    }
}
