System.Console.WriteLine("pexa");
