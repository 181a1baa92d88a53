/*
 * Plays a one-particle effect twice at different places and checks whether its particle goes along
 * with the emitter.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Transforms;

namespace Engine.Tests.Rendering;

public class ParticleTests
{
    [Theory]
    [InlineData(true, 5)]
    [InlineData(false, 2)]
    public void Only_particles_that_follow_move_along_with_the_emitter(bool follows, float expected)
    {
        // Without speed, and with a life far longer than the 0.2 seconds played, the particle can
        // be moved by the emitter alone.
        var emitter = new EmitterRecipe
        {
            Burst = 1,
            Life = new Vector2(9),
            Speed = default,
            Follows = follows,
        };
        var particles = new ParticleSystem(null, new ParticleRecipe { Emitters = [emitter] });

        // Played a second time elsewhere, as effects from a pool are, it begins where the emitter is.
        foreach (var start in (float[])[-7, 2])
        {
            particles.Restart();
            particles.Step(0.1f, At(start));
            particles.Step(0.1f, At(start + 3));
        }

        // The second round starts at 2 and moves the emitter to 5: a following particle ends at 5,
        // another stays at 2.
        Assert.Equal(expected, particles.Clouds[0].Items[0].Position.X);

        static LocalTransform At(float x) => new(new Vector3(x, 0, 0), Quaternion.Identity);
    }
}
