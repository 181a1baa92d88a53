namespace Engine.Netcode;

/// <summary>Says for which tick a client gives commands now: the tick that the server will simulate next when they
/// arrive. The clock follows the frames. It runs a few percent faster or slower to stay right, and only jumps after
/// either side has stalled.</summary>
sealed class CommandClock
{
    const double MaxSpeedChange = 0.05,
        SpeedChangePerTick = 0.03;

    /// <summary>Number of ticks that the clock may be ahead before it jumps.</summary>
    const double MaxAhead = 12;

    /// <summary>A measurement that differs from the mean by more than this many ticks is ignored. After several of them
    /// in a row, the connection has changed, and the mean starts anew.</summary>
    const double Outlier = 8;
    const int OutliersToBelieve = 3;

    /// <summary>Number of measurements that the mean is taken over.</summary>
    const int Memory = 40;

    /// <summary>The clock is ahead by this many mean deviations, so that nearly every packet arrives in time.</summary>
    const double JitterMargin = 2;

    // The server's tick at the arrival of a packet, minus the time at which it was sent, counted in ticks.
    double offset,
        deviation,
        frameTicks = 1;
    int measurements,
        outliers;
    bool isRunning;

    /// <summary>The current time of the clock in ticks, with a fraction.</summary>
    public double Position { get; private set; }

    public void Reset()
    {
        measurements = 0;
        isRunning = false;
    }

    /// <param name="sent">When a report was sent, in ticks of this machine's time.</param>
    /// <param name="arrival">The server's next tick when the report arrived.</param>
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

    /// <param name="now">This machine's time, in ticks.</param>
    /// <param name="passed">Length of the frame, in ticks.</param>
    /// <param name="earliest">The least value of the clock.</param>
    public void Advance(double now, double passed, int slack, double earliest)
    {
        Position += passed;
        if (measurements > 0)
            AdjustPosition(now, passed, slack);
        Position = Math.Max(Position, earliest);
    }

    void AdjustPosition(double now, double passed, int slack)
    {
        // A long frame sends several commands at once, and the first of them must also be in time.
        frameTicks += (Math.Clamp(passed, 1, 6) - frameTicks) / 16;
        var margin = slack + JitterMargin * deviation + frameTicks - 0.5;
        var behind = now + offset + margin - Position;

        // Once the margin is used up, commands arrive too late. Running faster would leave them late for a second.
        var isLate = behind > margin;
        if (!isRunning || isLate || behind < -MaxAhead)
            Position += behind;
        else
            Position += passed * Math.Clamp(behind * SpeedChangePerTick, -MaxSpeedChange, MaxSpeedChange);
        isRunning = true;
    }
}
