namespace Engine.Netcode;

/// <summary>Says for which tick a client gives commands now: the one that the server will be about to simulate when they get there.
/// It runs with the frames, a few percent faster or slower to stay so, and jumps only after a stall of either end.</summary>
sealed class CommandClock
{
    const double MaxSpeedChange = 0.05,
        SpeedChangePerTick = 0.03;

    /// <summary>Ticks by which the clock may be behind or ahead before it jumps. Behind, commands are lost.</summary>
    const double MaxBehind = 4,
        MaxAhead = 12;

    /// <summary>Ticks from the mean at which a measurement is not jitter; after so many of those in a row the line is another.</summary>
    const double Outlier = 8;
    const int OutliersToBelieve = 3;

    /// <summary>About as many measurements count for the mean.</summary>
    const int Memory = 40;

    /// <summary>Mean deviations that are added, so that nearly every packet is in time.</summary>
    const double JitterMargin = 2;

    // A packet that is sent at a time, counted in ticks, arrives at the tick that is so much higher.
    double offset,
        deviation,
        frameTicks = 1;
    int measurements,
        outliers;
    bool runs;

    /// <summary>In ticks, with the fraction.</summary>
    public double Position { get; private set; }

    public void Reset()
    {
        measurements = 0;
        runs = false;
    }

    /// <param name="sent">When a report was sent, in ticks of this machine's own time.</param>
    /// <param name="arrival">The server's next tick when it came.</param>
    public void Measure(double sent, NetworkTick arrival)
    {
        var error = arrival.Index - sent - offset;
        outliers = Math.Abs(error) > Outlier ? outliers + 1 : 0;
        if (measurements == 0 || outliers >= OutliersToBelieve)
        {
            offset += error;
            deviation = 1;
            measurements = 2;
            outliers = 0;
        }
        else if (outliers == 0)
        {
            measurements = Math.Min(measurements + 1, Memory);
            offset += error / measurements;
            deviation += (Math.Abs(error) - deviation) / measurements;
        }
    }

    /// <param name="now">This machine's own time, in ticks.</param>
    /// <param name="passed">Length of the frame, in ticks.</param>
    /// <param name="earliest">The clock is never behind this.</param>
    public void Advance(double now, double passed, int slack, double earliest)
    {
        Position += passed;
        if (measurements > 0)
            Steer(now, passed, slack);
        Position = Math.Max(Position, earliest);
    }

    void Steer(double now, double passed, int slack)
    {
        // Long frames send several commands at once, and the first of them must be in time too.
        frameTicks += (Math.Clamp(passed, 1, 6) - frameTicks) / 16;
        var behind = now + offset + slack + JitterMargin * deviation + frameTicks - 0.5 - Position;
        if (!runs || behind > MaxBehind || behind < -MaxAhead)
            Position += behind;
        else
            Position += passed * Math.Clamp(behind * SpeedChangePerTick, -MaxSpeedChange, MaxSpeedChange);
        runs = true;
    }
}
